namespace AshBastion.Game;

public enum SoundName
{
    None, Lobby_BGM, Stage_1_BGM, Level_Up, Warning_Sign, Stage_Win, Stage_Lose, Lucky_Train_BGM, Lucky_Train_1_Spin, Lucky_Train_3_Spin,
    Lucky_Train_Skill_Pick, Lucky_Train_Firework, Lucky_Train_Horn, EXP_Pick_Up, Gold_Pick_Up, Bomb_Explode, Magnet_Pick_Up, Recover_HP,
    Hit_Human, Hit_Monster_Blood, Boss_BGM, Boss_Rage, Boss_Charge, Boss_Stomp, Boss_Death, Revolver_Shoot, Revolver_Reload, Double_Uzi,
    Shotgun, Gatling_Gun, Whip, Whip_Of_Truth, Light_Blade, Ligh_Conqueror, Horseshoe, Wingblade, Hammer, Mjolnir, Drill, Whistling_Arrow,
    Black_Hawk, White_Eagle, Mecha_Phoenix, Electric_Guitar, Supersonic_Speaker, Sheriff_Badge, Protective_Badge, Laser_Beamm, ET_Beam,
    Acid_Bottle, Acid_Device, Rocket, Rocket_Explode, Super_Mega_Rocket, Guard_Shield, Quantum_Disc, Monster_Bullet, Monster_Bullet_Multi,
    Button_Click, Popup_Show, Currency_Diamond, Currency_Gold, Equip_Combine, Equip_Unwear, Equip_Wear, Account_LeveUp, Open_Chest,
    Open_Chest_Quality_Green, Open_Chest_Quality_Blue, Open_Chest_Quality_Purple, Show_Reward, Equip_Combine_Text_Show, Unlock_New_Feature,
    Talent_Accquire, BoxBroken, Chili_Pepper_PickUp, Mushroom_PickUp, Lightning_Nimbus, Electro_Storm, Plasma_Device, Destructive_Spinner,
    Train_Pop_Up_Expand, X_Ray, Death_Ray, Machette, Blood_Thirster, Cross_Bow, Ultrabow, Black_Hole_Cannon, Nights_Veil, Heartbeat,
    Result_BGM, Battle_Start, Floor_Clear, Find_Pick_Up, Revive, Boss_Windup, Boss_Bullet, Boss_Blast, Boss_Burrow, Boss_Summon, Enemy_Burst, Enemy_Acid,
    Pineapple, Iron_Pineapple, Equip_Level_Up, Card_Flip, Denied, Enemy_Pop,
}
