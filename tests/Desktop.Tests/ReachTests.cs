/*
 * Reads the built assemblies with Mono.Cecil and finds out which classes and methods the program
 * can reach from its entry point. Walk loads the modules, follows the instructions of each method
 * it reaches, and collects what is met, made and called. Both tests share one Walk. The classes
 * are judged by a list fixed in its constructor, while the methods are computed anew at each
 * reading, after the second test has added its exceptions as further beginnings.
 */
using Mono.Cecil;
using Mono.Cecil.Cil;
using Xunit;

namespace AshBastion.Desktop.Tests;

/// <summary>
/// Walks from the program's beginning through all that can be called. What it never meets is carried along for nothing:
/// it belongs into src/Spare, or nowhere.
/// </summary>
public sealed class ReachTests
{
    /// <summary>
    /// Each name, with "AshBastion." before it, must be an assembly that the program refers to
    /// directly or through others; the lookup throws for one that was not loaded.
    /// </summary>
    static readonly string[] Watched = ["Engine", "Shared", "Battle", "Lobby", "Game", "Server"];

    /// <summary>src/Spare/README.md says why these are not there.</summary>
    static readonly string[] Shared =
    [
        "BasicItem.LoadDailyChallengeReward", "BasicItem.SetData", "BasicItem.SetDataUI", "BurnSystem.Burn", "NotificationCenter.Clean", "StatMod.AddMultiplierBonus",
        "FigureRenderer.ResetTrigger", "Image.SetNativeSize", "Input.PadPointer", "Scenes.Has", "Sprite.Decode", "Sprite.ToPng",
    ];

    /// <summary>By these, tests and measurements lead the game and see what it does.</summary>
    static readonly string[] Handles =
    [
        "Atlas.get_Working", "MainThread.get_Working", "World.Reset", "App.Reset", "Input.Click", "Input.Press", "Find.CountWithTag", "Tweens.IsTweening",
        "Physics.OverlapBox", "LineRenderer.Set", "Trial.get_IsOver", "Trial.get_Lost", "Trial.Run", "SkillSummon.get_listAttackCooldown",
        "ResultPopup.get_RewardId", "TitleScreenController.IsCloseAllPopup", "TitleScreenController.get_newbieUpSalePopup", "TitleScreenController.get_purpleGauntletPopup",
    ];

    /// <summary>README.md names them to who adds a screen. Those that are there have their own, but the next one may call them.</summary>
    static readonly string[] Recipes = ["TitleScreenController.Popup", "Protocol_Set.Protocol_Claim_Request"];

    /// <summary>Only an older save sets them.</summary>
    static readonly string[] Outlived = ["BrokenOffRun.set_bossHealth"];

    /// <summary>
    /// Both tests use the same walk, which is made once. The second test enlarges it, but
    /// IdleClasses is settled by then, so their order does not matter.
    /// </summary>
    static readonly Lazy<Walk> walk = new(() => new Walk(AppContext.BaseDirectory));

    [Fact]
    public void Every_class_can_be_met_in_the_game()
    {
        // For listeners that are no class of their own. So far only spare ones use it.
        string[] idle = [.. walk.Value.IdleClasses.Except(["EventTrigger"])];
        Assert.True(idle.Length == 0, $"Nothing in the game reaches:\n{string.Join("\n", idle)}");
    }

    [Fact]
    public void Every_method_is_called_in_the_game()
    {
        string[] excepted = [.. Shared, .. Handles, .. Recipes, .. Outlived];
        // An exception that the walk has reached by itself is out of date and fails the test.
        // Recipes are left out, since they may be called or not. This has to come before the next
        // Call, which marks all exceptions as called.
        string[] needless = [.. excepted.Except(Recipes).Except(walk.Value.IdleMethods)];
        Assert.True(needless.Length == 0, $"No exceptions any more:\n{string.Join("\n", needless)}");
        // The exceptions are walked as well, so that what only they call is not reported as idle.
        walk.Value.Call(method => excepted.Contains(Walk.Name(method)));
        string[] idle = walk.Value.IdleMethods;
        Assert.True(idle.Length == 0, $"Nothing in the game calls:\n{string.Join("\n", idle)}");
    }

    /// <summary>
    /// The three sets only grow, and each type or method is handled when it first enters one, so
    /// circles in the code end. "Met" means that a type is touched, "made" that an object of it may
    /// exist, which brings in its virtual methods too. Bodies wait in the queue instead of being
    /// read at once, which keeps long chains of calls off the stack.
    /// </summary>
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
            // The folder of the running runtime, where the system's own base types are found.
            resolver.AddSearchDirectory(Path.GetDirectoryName(typeof(object).Assembly.Location));
            Load(AssemblyDefinition.ReadAssembly(Path.Combine(folder, "AshBastion.dll"), new ReaderParameters { AssemblyResolver = resolver }));
            // The server's table names the rules of a battle.
            foreach (var rule in modules["AshBastion.Battle"].Types.Where(t => Bases(t).Any(b => b.Name == "DifficultyModifier")))
            {
                Make(rule);
            }
            // This also works off what Make has queued above.
            Call(method => method == modules["AshBastion"].EntryPoint);
            // Must be set after the walk from the entry point and before the one through Gallery:
            // while it is null, the private Call turns Gallery's methods away.
            IdleClasses = [.. Classes
                .Where(t => t is { IsInterface: false, IsEnum: false, IsNested: false } && !t.Name.Contains('<') && t.Methods.Any(m => m.HasBody) && !met.Contains(t))
                .Where(t => t.BaseType?.FullName != "System.MulticastDelegate" && t.Namespace.StartsWith("AshBastion", StringComparison.Ordinal) && t.Name != "Gallery")
                .Select(t => t.Name).Order()];
            // What only the developers' pages show is not in the game, but it is used.
            Call(method => method.DeclaringType.Name == "Gallery");
        }

        public string[] IdleClasses { get; }

        /// <summary>Methods, and properties that compute something, of classes that are met. Constructors and what the compiler writes are none.</summary>
        public string[] IdleMethods => [.. Classes
            .Where(t => met.Contains(t) && !t.FullName.Contains('<'))
            .SelectMany(t => t.Methods)
            .Where(m => m.HasBody && !called.Contains(m) && !m.IsConstructor && !m.IsAddOn && !m.IsRemoveOn && !m.Name.Contains('<'))
            .Where(m => !m.CustomAttributes.Any(a => a.AttributeType.Name == "CompilerGeneratedAttribute") && !IsHalfUsed(m))
            .Select(Name).Order()];

        /// <summary>With all that these lead to.</summary>
        public void Call(Predicate<MethodDefinition> which)
        {
            foreach (var module in modules.Values)
            {
                foreach (var method in module.GetTypes().SelectMany(t => t.Methods).Where(m => which(m)))
                {
                    Call(method);
                }
            }
            // Reading a body may queue more, so this runs until nothing new turns up.
            while (open.TryDequeue(out var method))
            {
                Read(method.Body);
            }
        }

        IEnumerable<TypeDefinition> Classes => Watched.SelectMany(project => modules["AshBastion." + project].GetTypes());

        /// <summary>
        /// "Pool`1" is cut to "Pool". Overloads share one name, so an exception holds for all of
        /// them.
        /// </summary>
        public static string Name(MethodDefinition method) => $"{method.DeclaringType.Name.Split('`')[0]}.{method.Name}";

        /// <summary>Who writes a property may leave the reading to others.</summary>
        bool IsHalfUsed(MethodDefinition method) =>
            method.DeclaringType.Properties.Any(p => (p.GetMethod == method && called.Contains(p.SetMethod)) || (p.SetMethod == method && called.Contains(p.GetMethod)));

        void Load(AssemblyDefinition assembly)
        {
            // A module that is known already is not followed again, which also ends circular
            // references.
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
            // A struct can come to life as a local without any newobj, so locals count as made.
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
                        // Other calls make no object of the declaring type; they only meet it,
                        // through Call.
                        if (step.OpCode == OpCodes.Newobj)
                        {
                            Make(method.DeclaringType);
                        }
                        // A method whose address is taken for a delegate has the same kind of
                        // operand and counts as called.
                        Call(method.Resolve());
                        break;
                    case FieldReference field:
                        // Using a field can run the static constructor of its class, but makes no
                        // object.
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
            // called.Add stands last, so a method that is turned away is not marked and can still
            // be called later.
            if (method is not null && IsOurs(method.DeclaringType) && (IdleClasses is not null || method.DeclaringType.Name != "Gallery") && called.Add(method))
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
                // No instruction calls a static constructor; the runtime does, so it is added
                // here.
                Call(type.Methods.FirstOrDefault(m => m.IsConstructor && m.IsStatic));
                Meet(type.BaseType?.Resolve());
            }
        }

        /// <summary>Whatever calls an object that exists may end in any method that it overrides.</summary>
        void Make(TypeReference? reference)
        {
            // Arguments come first, because the type around them may not be ours: for a List<T>
            // the list is passed over below, but its T is made.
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
            // Methods that implement an interface are virtual in the compiled code and are
            // included. The constructor without parameters is there for "new T()", which does not
            // name it in the code.
            foreach (var method in type.Methods.Where(m => m.IsVirtual || (m.IsConstructor && m.Parameters.Count == 0)))
            {
                Call(method);
            }
        }

        /// <summary>
        /// Only loaded modules count, which keeps the walk out of the system's and the packages'
        /// code.
        /// </summary>
        bool IsOurs(TypeDefinition type) => modules.ContainsKey(type.Module.Assembly.Name.Name);

        static IEnumerable<TypeReference> Arguments(MemberReference? member) => member switch
        {
            GenericInstanceMethod method => method.GenericArguments,
            GenericInstanceType type => type.GenericArguments,
            _ => [],
        };

        static IEnumerable<TypeDefinition> Bases(TypeDefinition type)
        {
            // Begins above the type itself, so a class is not among its own bases.
            for (var at = type.BaseType?.Resolve(); at is not null; at = at.BaseType?.Resolve())
            {
                yield return at;
            }
        }
    }
}
