using System.Text;
using Microsoft.Xna.Framework.Graphics;

namespace AshBastion.Engine;

static class Shaders
{
    /// <summary>
    /// Makes a pixel shader from GLSL text, because the framework's own compiler needs Windows. It writes the framework's
    /// file format, version 11, which belongs to MonoGame 3.8.6: check it after an upgrade.
    /// </summary>
    public static Effect Create(GraphicsDevice device, string name, string main)
    {
        const string Head = "#ifdef GL_ES\nprecision mediump float;\n#endif\nuniform sampler2D ps_s0;\nvarying vec4 vFrontColor;\nvarying vec4 vTexCoord0;\n";
        byte[] code = Encoding.ASCII.GetBytes(Head + main);
        using var stream = new MemoryStream();
        using var w = new BinaryWriter(stream);
        w.Write("MGFX"u8);
        Bytes(11, 0); // version, OpenGL
        Numbers(main.Length * 31 + name.Length, 0); // key of the framework's cache, no constant buffers
        Numbers(1);
        Bytes(0); // one pixel shader
        w.Write(name);
        w.Write("main");
        Numbers(code.Length);
        w.Write(code);
        Bytes(1, 0, 0, 0, 0); // its sampler
        w.Write("ps_s0");
        Bytes(0, 0, 0); // which is parameter 0; no buffers, no attributes
        Numbers(1);
        Bytes(3, 7);
        w.Write("Texture");
        w.Write("");
        Numbers(0);
        Bytes(0, 0);
        Numbers(0, 0);
        Numbers(1);
        w.Write("T");
        Numbers(0, 1);
        w.Write("P");
        Numbers(0, -1, 0); // -1: the vertex shader that is set already
        Bytes(0, 0, 0);
        w.Write("MGFX"u8);
        return new Effect(device, stream.ToArray());

        void Bytes(params ReadOnlySpan<byte> all) => w.Write(all);

        void Numbers(params ReadOnlySpan<int> all)
        {
            foreach (int n in all)
            {
                w.Write(n);
            }
        }
    }
}
