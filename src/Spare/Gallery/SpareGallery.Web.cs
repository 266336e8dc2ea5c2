using System.Globalization;
using AshBastion.Game.Toolkit;

namespace AshBastion.Game;

public static partial class SpareGallery
{
    /// <summary>A picture from a server of this machine: over the wire the first time, then from the folder, then from memory.</summary>
    static void BuildDownloads(Element page)
    {
        byte[] picture = Resources.Load<Sprite>("chapters/chapter-01")!.ToPng();
        int asked = 0;
        var server = new SmallServer(path =>
        {
            Interlocked.Increment(ref asked);
            return path == "/picture" ? (200, picture) : (404, []);
        });
        page.Object.Add(new Closing { server = server });
        var manager = GameResourceManager.Instance.OrNone() ?? new SceneObject("Downloads").Add<GameResourceManager>();

        var shown = page.Image("chapters/chapter-02", 540, 520, 640);
        shown.Sprite = null;
        var said = page.Text("", 540, 60, 900, 34);
        page.Button(ButtonKind.Green, "Show", 240, 1040, 280, 120, () => manager.GetImagebyPath(server.Address + "/picture", sprite =>
        {
            shown.Sprite = sprite;
            said.Text = string.Create(CultureInfo.InvariantCulture, $"{sprite.Size.X:0} x {sprite.Size.Y:0}, asked the server {Volatile.Read(ref asked)} times");
        }));
        page.Button(ButtonKind.Blue, "Forget", 540, 1040, 280, 120, () =>
        {
            manager.ReleaseAllResource();
            shown.Sprite = null;
        });
        page.Button(ButtonKind.Red, "Missing", 840, 1040, 280, 120, () => manager.GetSingleHeroIcon(server.Address + "/nothing", () => { }, () => said.Text = "There is no such picture"));

        var drifting = page.Group(540, 1440, 900, 460).Object.Add<BGEffect>();
        drifting.sprite = Resources.Load<Sprite>("ui/common/icon-gift");
        drifting.speed = new Vector2(0.2f, 0.1f);
    }

    sealed class Closing : Component
    {
        public SmallServer server = null!;

        public override void OnDestroyed() => server.Dispose();
    }

    /// <summary>What an avatar wears, from a table.</summary>
    static void BuildTables(Element page)
    {
        var clothes = new Clothes();
        clothes.LoadTextAsset("clothes_id,clothes_type,clothes_name,is_customize\n1,Helmet,\"Tin hat| dented\",true\n2,Top,Road coat,false\n3,Shoes,Miner's boots,true");
        var colours = new ColorsData();
        colours.LoadTextAsset("color_id,color_name,color_code,customize_type\n1,Ember,#f2703f,Color\n2,Moss,#6fae4f,Color\n3,Dusk,#8f7ad6,Color");
        var avatar = new Toolkit.CharacterData { helmet = 1, topWare = 2, shoes = 3 };
        var wear = page.Paragraph("", 540, 260, 900, 320, 40);
        var bytes = page.Text("", 540, 520, 900, 32);
        void Draw()
        {
            var worn = Toolkit.CharacterData.Deserialize(Toolkit.CharacterData.Serialize(avatar));
            wear.Text = string.Join("<br>", new[] { worn.helmet, worn.topWare, worn.shoes }.Select(clothes.GetDataByID).Select(c => $"{c!.type}: {c.name}"));
            wear.Color = GameHelper.GetColorFromString(colours.GetDataByID(worn.skin_tone)!.colorCode);
            bytes.Text = Convert.ToHexString(Toolkit.CharacterData.Serialize(avatar));
        }
        Draw();
        page.Button(ButtonKind.Blue, "Another colour", 540, 660, 420, 120, () =>
        {
            avatar.skin_tone = RandNumber.Random(1, 4);
            Draw();
        });

        Templates.Add("Gallery/Coin", o =>
        {
            var element = o.GetOrAdd<Element>();
            element.Size = new Vector2(100, 100);
            o.Add(new Image { Sprite = Resources.Load<Sprite>("Currency/0") });
        });
        var pool = new Pool(new Template("Gallery/Coin"), 8);
        var table = page.Group(540, 1180, 900, 500);
        pool.GetTemplateContainer().SetParent(table.Object, keepWorldPosition: false);
        page.Button(ButtonKind.Green, "Coin", 340, 860, 300, 120, () =>
        {
            if (pool.Spawn(Vector3.Zero, 0) is { } coin)
            {
                coin.LocalPosition = new Vector3(RandNumber.Random(-400f, 400f), RandNumber.Random(-200f, 200f), 0);
            }
        });
        page.Button(ButtonKind.Red, "Away", 740, 860, 300, 120, pool.ReturnPool);
    }
}
