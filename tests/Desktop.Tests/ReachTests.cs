using Mono.Cecil;
using Mono.Cecil.Cil;
using Xunit;

namespace AshBastion.Desktop.Tests;

/// <summary>
/// Walks from the program's beginning through all that can be called. A class that it never meets is carried along for
/// nothing: it belongs into src/Spare, or nowhere.
/// </summary>
public sealed class ReachTests
{
    static readonly string[] Watched = ["Engine", "Shared", "Battle", "Lobby", "Game"];

    /// <summary>What may wait for its use here, and why.</summary>
    static readonly Dictionary<string, string> Allowed = new()
    {
        ["Gallery"] = "a developers' tool, which the walk leaves out",
        ["EventTrigger"] = "a part of the engine for listeners that are no class of their own",
        ["CutSceneControl"] = "waits for a story in pictures",
        ["FrameCutScene"] = "its pictures call it",
        ["HitlessDetector"] = "a battle has a place for it, which no rule fills today",
        ["ShootDetector"] = "likewise",
        ["LogConsoleButton"] = "developers put it on screens",
        ["Minipause"] = "for templates that want a short pause",
        ["SpriteTrail"] = "the trail of whoever is quick; so far only spare things are",
        ["TriggerCRMCount"] = "shows campaigns to developers",
    };

    [Fact]
    public void Every_class_can_be_met_in_the_game()
    {
        var walk = new Walk(AppContext.BaseDirectory);
        string[] idle = [.. Watched.SelectMany(walk.NeverMet).Except(Allowed.Keys).Order()];
        Assert.True(idle.Length == 0, $"Nothing in the game reaches:\n{string.Join("\n", idle)}");
    }

    sealed class Walk
    {
        readonly Dictionary<string, ModuleDefinition> modules = [];
        readonly HashSet<TypeDefinition> met = [], made = [];
        readonly HashSet<MethodDefinition> called = [];
        readonly Queue<MethodDefinition> open = [];

        public Walk(string folder)
        {
            var resolver = new DefaultAssemblyResolver();
            resolver.AddSearchDirectory(folder);
            resolver.AddSearchDirectory(Path.GetDirectoryName(typeof(object).Assembly.Location));
            Load(AssemblyDefinition.ReadAssembly(Path.Combine(folder, "AshBastion.dll"), new ReaderParameters { AssemblyResolver = resolver }));
            // The server's table names the rules of a battle.
            foreach (var rule in modules["AshBastion.Battle"].Types.Where(t => Bases(t).Any(b => b.Name == "DifficultyModifier")))
            {
                Make(rule);
            }
            Call(modules["AshBastion"].EntryPoint);
            while (open.TryDequeue(out var method))
            {
                Read(method.Body);
            }
        }

        public IEnumerable<string> NeverMet(string project) => modules["AshBastion." + project].Types
            .Where(t => t is { IsInterface: false, IsEnum: false } && !t.Name.Contains('<') && t.Methods.Any(m => m.HasBody) && !met.Contains(t))
            .Where(t => t.BaseType?.FullName != "System.MulticastDelegate" && t.Namespace.StartsWith("AshBastion", StringComparison.Ordinal))
            .Select(t => t.Name);

        void Load(AssemblyDefinition assembly)
        {
            if (modules.TryAdd(assembly.Name.Name, assembly.MainModule))
            {
                foreach (var reference in assembly.MainModule.AssemblyReferences.Where(r => r.Name.StartsWith("AshBastion", StringComparison.Ordinal)))
                {
                    Load(assembly.MainModule.AssemblyResolver.Resolve(reference));
                }
            }
        }

        void Read(MethodBody body)
        {
            foreach (var local in body.Variables.Where(v => v.VariableType.IsValueType || v.VariableType is GenericInstanceType))
            {
                Make(local.VariableType);
            }
            foreach (var step in body.Instructions)
            {
                switch (step.Operand)
                {
                    case MethodReference method:
                        // "Add<T>()" makes a T.
                        foreach (var type in Arguments(method).Concat(Arguments(method.DeclaringType)))
                        {
                            Make(type);
                        }
                        if (step.OpCode == OpCodes.Newobj)
                        {
                            Make(method.DeclaringType);
                        }
                        Call(method.Resolve());
                        break;
                    case FieldReference field:
                        Meet(field.DeclaringType.Resolve());
                        break;
                    case TypeReference type when step.OpCode == OpCodes.Newarr || step.OpCode == OpCodes.Initobj || step.OpCode == OpCodes.Ldtoken:
                        Make(type);
                        break;
                }
            }
        }

        void Call(MethodDefinition? method)
        {
            if (method is not null && IsOurs(method.DeclaringType) && method.DeclaringType.Name != "Gallery" && called.Add(method))
            {
                Meet(method.DeclaringType);
                if (method.HasBody)
                {
                    open.Enqueue(method);
                }
            }
        }

        void Meet(TypeDefinition? type)
        {
            if (type is not null && IsOurs(type) && met.Add(type))
            {
                Call(type.Methods.FirstOrDefault(m => m.IsConstructor && m.IsStatic));
                Meet(type.BaseType?.Resolve());
            }
        }

        /// <summary>Whatever calls an object that exists may end in any method that it overrides.</summary>
        void Make(TypeReference? reference)
        {
            foreach (var argument in Arguments(reference))
            {
                Make(argument);
            }
            if (reference?.GetElementType().Resolve() is not { } type || !IsOurs(type) || !made.Add(type))
            {
                return;
            }
            Meet(type);
            Make(type.BaseType);
            foreach (var method in type.Methods.Where(m => m.IsVirtual || (m.IsConstructor && m.Parameters.Count == 0)))
            {
                Call(method);
            }
        }

        bool IsOurs(TypeDefinition type) => modules.ContainsKey(type.Module.Assembly.Name.Name);

        static IEnumerable<TypeReference> Arguments(MemberReference? member) => member switch
        {
            GenericInstanceMethod method => method.GenericArguments,
            GenericInstanceType type => type.GenericArguments,
            _ => [],
        };

        static IEnumerable<TypeDefinition> Bases(TypeDefinition type)
        {
            for (var at = type.BaseType?.Resolve(); at is not null; at = at.BaseType?.Resolve())
            {
                yield return at;
            }
        }
    }
}
