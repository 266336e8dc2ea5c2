global using AshBastion.Contract;
global using AshBastion.Engine;
global using Microsoft.Xna.Framework;
global using TaskStatus = AshBastion.Contract.TaskStatus;
