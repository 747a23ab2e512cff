/*
 * Works out which places a piece of code reads and writes, as sets of names, so that two pieces
 * can be tested for whether their order matters. The constructor walks the syntax trees, where
 * Read notes the direct effects of method bodies and which methods may run in place of others. Of
 * and OfTarget then take a single operation, gather its own effects, and let Complete add those of
 * the methods reachable from it. Collect walks an operation's tree, Visit chooses by kind, and
 * Touch and Call turn accesses and calls into names. Calls are kept as keys and followed only at a
 * query, so the tables must be full before the first one.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

/// <summary>What a piece of code reads and writes: fields, properties, variables, elements, and the state of library objects.</summary>
sealed class Effect
{
    /// <summary>
    /// Places are plain names: a documentation ID, "name@file:position" for a variable, "elements
    /// of T", or "state of T". Equal names count as the same place, whatever object is meant. Calls
    /// holds keys that Closure can look up, and ConflictWith ignores them, so an effect must go
    /// through Complete before it is compared.
    /// </summary>
    public readonly HashSet<string> Reads = [], Writes = [], Calls = [];

    /// <summary>
    /// Changes this effect and leaves the other as it is.
    /// </summary>
    public void Add(Effect other)
    {
        Reads.UnionWith(other.Reads);
        Writes.UnionWith(other.Writes);
        Calls.UnionWith(other.Calls);
    }

    /// <summary>What the two pieces of code may disagree about if their order changes; null if nothing.</summary>
    public string? ConflictWith(Effect other) => Writes.FirstOrDefault(place => other.Reads.Contains(place) || other.Writes.Contains(place))
        ?? Reads.FirstOrDefault(other.Writes.Contains);
}

/// <summary>Finds the effects of expressions, including all methods that they may call.</summary>
sealed class Effects
{
    /// <summary>Library types without a state that matters here.</summary>
    static readonly HashSet<string> pure = ["System.String", "System.Math", "System.MathF", "System.Convert", "System.Linq.Enumerable", "System.Type", "System.Object",
        "System.IO.Path", "System.FormattableString", "System.Globalization.CultureInfo", "System.Globalization.NumberFormatInfo", "System.Enum", "System.Array",
        "System.MemoryExtensions", "System.Text.Encoding", "System.Threading.Interlocked", "System.Threading.Volatile", "System.Exception", "System.Delegate",
        "System.Diagnostics.Debug", "System.Runtime.CompilerServices.Unsafe", "System.Collections.Generic.CollectionExtensions", "System.GC", "System.Environment",
        "System.Runtime.InteropServices.CollectionsMarshal", "System.Runtime.InteropServices.MemoryMarshal", "System.StringComparer"];

    /// <summary>Own methods that only compute a text, a colour or a picture, or look it up. They fill caches, which the analysis can't tell from other changes.</summary>
    static readonly string[] known = [.. """
        M:Krelo.Core.Localize.GetLocalizedString
        M:Krelo.Core.Words.
        M:Krelo.Core.Numerals.Of
        M:Krelo.Core.UtilityGame.Format
        M:Krelo.Core.UtilityGame.ConvertKMT
        M:Krelo.Core.UtilityGame.GetLocalize
        M:Krelo.MatchUi.HudText.
        M:Krelo.Charms.CharmUi.
        M:Krelo.HeroRooms.HeroUi.
        M:Krelo.Ui.HeroPreview.ColourOf
        M:Krelo.Ui.Paper.
        M:Krelo.Engine.Colour.
        M:Krelo.Engine.Pigment.
        M:Krelo.Engine.Component.get_Object
        M:Krelo.Engine.TypedText.Escape
        M:Krelo.Engine.Figure.Role
        M:Krelo.Engine.SceneObject.#ctor
        """.Split('\n').Select(name => name.Trim())];

    /// <summary>
    /// What each body does by itself, by its key; its calls are not followed yet.
    /// </summary>
    readonly Dictionary<string, Effect> direct = [];
    /// <summary>
    /// From a base or interface method to the methods that may run when it is called.
    /// </summary>
    readonly Dictionary<string, HashSet<string>> overriders = [];
    /// <summary>
    /// Results of Closure by starting key. They stay right because direct and overriders don't
    /// change after the constructor.
    /// </summary>
    readonly Dictionary<string, Effect> all = [];

    /// <summary>
    /// Fills direct and overriders from the source trees; queries only read these two.
    /// </summary>
    public Effects(IEnumerable<CSharpCompilation> compilations)
    {
        // A file that belongs to several compilations is read once, with the first compilation
        // that has it.
        var seen = new HashSet<string>();
        foreach (var compilation in compilations)
        {
            // The filter stands before AsParallel because the set isn't made for use by several
            // threads. Read works on its own collections, and ToList waits for them all, so the
            // merging below needs no lock.
            var results = compilation.SyntaxTrees.Where(tree => seen.Add(tree.FilePath)).AsParallel().Select(tree => Read(compilation.GetSemanticModel(tree), tree)).ToList();
            foreach (var (bodies, overrides) in results)
            {
                // One key may come from several files: "delegate System.Action" gathers the
                // lambdas of that type from wherever they stand. Their effects are therefore
                // joined, not replaced.
                foreach (var (name, effect) in bodies)
                    if (direct.TryGetValue(name, out var known)) known.Add(effect);
                    else direct[name] = effect;
                // The pairs run from the general method to the special one, the direction in which
                // Closure follows them.
                foreach (var (general, special) in overrides)
                    (overriders.TryGetValue(general, out var list) ? list : overriders[general] = []).Add(special);
            }
        }
    }

    /// <summary>
    /// Gives a symbol the same name wherever it is met, also from another compilation. All parts of
    /// the analysis must use it, since places and methods are matched by these strings alone.
    /// </summary>
    public static string Key(ISymbol symbol)
    {
        // Uses of a generic member with different type arguments share one definition, and so one
        // key.
        symbol = symbol.OriginalDefinition;
        // An extension method called as x.M() has a symbol without its first parameter.
        // ReducedFrom leads to the declared static method, so that both ways of calling give one
        // key.
        if (symbol is IMethodSymbol { ReducedFrom: { } extension }) symbol = extension;
        if (symbol is not (ILocalSymbol or IParameterSymbol or IMethodSymbol { MethodKind: MethodKind.LocalFunction or MethodKind.AnonymousFunction })
            && symbol.GetDocumentationCommentId() is { } id) return id;
        // Variables and local functions are told apart by where they are declared: a local i at
        // offset 120 of /a/B.cs becomes "i@/a/B.cs:120". Collect parses the number behind the last
        // colon, so this form must stay.
        var place = symbol.DeclaringSyntaxReferences.FirstOrDefault();
        return place == null ? $"{symbol.Kind} {symbol.Name} in {symbol.ContainingSymbol}" : $"{symbol.Name}@{place.SyntaxTree.FilePath}:{place.Span.Start}";
    }

    /// <summary>
    /// Read stores a lambda's body under this key and Collect refers to it by the same one, so both
    /// must build it from the lambda's syntax.
    /// </summary>
    static string Key(IAnonymousFunctionOperation lambda) => $"lambda@{lambda.Syntax.SyntaxTree.FilePath}:{lambda.Syntax.Span.Start}";

    /// <summary>
    /// Gathers the effects of the bodies in one tree, and pairs of a general method and the one
    /// that may run for it. It touches no shared fields, which lets the constructor run it in
    /// parallel.
    /// </summary>
    static (Dictionary<string, Effect>, List<(string, string)>) Read(SemanticModel model, SyntaxTree tree)
    {
        var bodies = new Dictionary<string, Effect>();
        var overrides = new List<(string, string)>();
        // Gives the effect of a key, made empty at first use. It is also handed to Collect as
        // register, which needs it to enter lambdas under their delegate type.
        Effect Of(string key) => bodies.TryGetValue(key, out var known) ? known : bodies[key] = new();
        foreach (var node in tree.GetRoot().DescendantNodes())
        {
            switch (node)
            {
                // For a partial type this case runs once for each part and sees the members of all
                // parts. The repetition does no harm, as the pairs and names end in sets.
                case TypeDeclarationSyntax declaration when model.GetDeclaredSymbol(declaration) is { } type:
                    foreach (var member in type.GetMembers())
                    {
                        // A call may go through any level of the hierarchy. If C.M overrides B.M,
                        // which overrides A.M, the pairs are (B.M, C.M) and (A.M, C.M).
                        if (member is IMethodSymbol { OverriddenMethod: { } general } method)
                            for (var each = general; each != null; each = each.OverriddenMethod) overrides.Add((Key(each), Key(method)));
                        // An automatic accessor has no body to walk, so its effect is entered
                        // here: the getter reads the property, the setter writes it. It is known
                        // by a backing field that belongs to the property and by the lack of a
                        // body of its own. Touch names the backing field after the property too,
                        // so both forms meet in one place.
                        if (member is IPropertySymbol property)
                            foreach (var accessor in new[] { property.GetMethod, property.SetMethod })
                                if (accessor != null && property.ContainingType.GetMembers().OfType<IFieldSymbol>().Any(field => SymbolEqualityComparer.Default.Equals(field.AssociatedSymbol, property))
                                    && accessor.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is not AccessorDeclarationSyntax { Body: not null } and not AccessorDeclarationSyntax { ExpressionBody: not null })
                                    (accessor.MethodKind == MethodKind.PropertyGet ? Of(Key(accessor)).Reads : Of(Key(accessor)).Writes).Add(Key(property));
                    }
                    // Interface members are linked to what implements them in this type, which may
                    // be an inherited method.
                    foreach (var contract in type.AllInterfaces)
                        foreach (var member in contract.GetMembers().OfType<IMethodSymbol>())
                            if (type.FindImplementationForInterfaceMember(member) is IMethodSymbol made) overrides.Add((Key(member), Key(made)));
                    break;
                // Members without a body, such as abstract ones, yield nothing here. In a
                // constructor, setting the object's own members isn't counted, hence the flag.
                case BaseMethodDeclarationSyntax or AccessorDeclarationSyntax or LocalFunctionStatementSyntax when model.GetDeclaredSymbol(node) is IMethodSymbol method:
                    if (model.GetOperation(node) is { } body) Collect(body, Of(Key(method)), Of, Key(method), method.MethodKind == MethodKind.Constructor);
                    break;
                // A property written as "=> expression" has no accessor node, so its getter is
                // taken from the property symbol.
                case ArrowExpressionClauseSyntax { Parent: PropertyDeclarationSyntax or IndexerDeclarationSyntax } arrow
                    when (model.GetDeclaredSymbol(arrow.Parent!) as IPropertySymbol)?.GetMethod is { } getter:
                    if (model.GetOperation(arrow) is { } expression) Collect(expression, Of(Key(getter)), Of, Key(getter), false);
                    break;
                // Initial values of instance members are evaluated when an object is made, so
                // their effects go to the instance constructors of the type.
                case EqualsValueClauseSyntax { Parent: VariableDeclaratorSyntax { Parent.Parent: FieldDeclarationSyntax } or PropertyDeclarationSyntax } start
                    when model.GetDeclaredSymbol(start.Parent!) is { IsStatic: false } field:
                    if (model.GetOperation(start) is { } value)
                        foreach (var constructor in field.ContainingType.InstanceConstructors) Collect(value, Of(Key(constructor)), Of, Key(constructor), true);
                    break;
                // The body is kept under the lambda's own key, apart from the method around it,
                // because making a lambda doesn't run it.
                case LambdaExpressionSyntax lambda when model.GetOperation(lambda) is IAnonymousFunctionOperation function:
                    Collect(function.Body, Of(Key(function)), Of, Key(function), false);
                    break;
            }
        }
        return (bodies, overrides);
    }

    /// <summary>The effects of an expression and of all that it may call.</summary>
    public Effect Of(IOperation operation)
    {
        var found = new Effect();
        // The empty owner keeps variables in the result, as they matter between parts of one
        // statement. What is registered for lambdas is dropped here; Read has entered it already.
        Collect(operation, found, _ => new(), "", false);
        return Complete(found);
    }

    /// <summary>The effects of an assignment to a target, whose own parts have been evaluated before.</summary>
    public Effect OfTarget(IOperation target)
    {
        var found = new Effect();
        // Only the final store counts, so the children aren't visited. A property's setter lands
        // in Calls, and Complete turns it into what the setter does.
        Touch(target, found, reads: false, writes: true, isFresh: false);
        return Complete(found);
    }

    /// <summary>
    /// Adds the effects of everything the calls lead to. The result is a new object with empty
    /// Calls, ready for ConflictWith.
    /// </summary>
    Effect Complete(Effect effect)
    {
        var complete = new Effect();
        complete.Reads.UnionWith(effect.Reads);
        complete.Writes.UnionWith(effect.Writes);
        foreach (var call in effect.Calls) { var called = Closure(call); complete.Reads.UnionWith(called.Reads); complete.Writes.UnionWith(called.Writes); }
        return complete;
    }

    /// <summary>
    /// Follows calls from one method to all that may run because of it, overriding methods
    /// included. If A calls B and C overrides B, the result for A holds the effects of A, B and C.
    /// The returned object is the cached one, so callers must only read it.
    /// </summary>
    Effect Closure(string start)
    {
        if (all.TryGetValue(start, out var complete)) return complete;
        var found = new Effect();
        // A key is pushed only when it is new here, which ends the walk for methods that call
        // themselves or each other.
        var seen = new HashSet<string> { start };
        var open = new Stack<string>([start]);
        while (open.TryPop(out var name))
        {
            // Known methods are matched by the start of their key, so an entry ending in a dot
            // covers a whole type. A skipped method adds nothing, and its own calls aren't
            // followed.
            if (known.Any(name.StartsWith) || name.EndsWith(".get_Instance")) continue;
            if (direct.TryGetValue(name, out var effect))
            {
                found.Reads.UnionWith(effect.Reads);
                found.Writes.UnionWith(effect.Writes);
                foreach (var call in effect.Calls) if (seen.Add(call)) open.Push(call);
            }
            // Done even if the method has no body in direct, as with interface members.
            if (overriders.TryGetValue(name, out var special)) foreach (var each in special) if (seen.Add(each)) open.Push(each);
        }
        found.Calls.UnionWith(seen);
        return all[start] = found;
    }

    // ---- what a single operation does

    static void Collect(IOperation root, Effect into, Func<string, Effect> register, string owner, bool isConstructor)
    {
        // Reads a whole body: the inner call, with an empty owner, does the walk below, and the
        // result is filtered before it reaches the caller's effect.
        if (owner != "")
        {
            // variables declared in a method don't matter to its callers
            var found = new Effect();
            Collect(root, found, register, "", isConstructor);
            var (file, span) = (root.Syntax.SyntaxTree.FilePath, root.Syntax.Span);
            // A variable is inner if its declaration lies within the body. For a body at 100 to
            // 400, "i@/a/B.cs:120" goes, while "n@/a/B.cs:80", captured from outside, stays. The
            // tests for "@" and the file come first because other names have no number to parse.
            bool IsInner(string place) => place.LastIndexOf(':') is var end && place.Contains('@') && place.Contains(file) && span.Contains(int.Parse(place[(end + 1)..]));
            found.Reads.RemoveWhere(IsInner);
            found.Writes.RemoveWhere(IsInner);
            into.Add(found);
            return;
        }
        // The order of the visits doesn't matter, since effects are sets.
        var open = new Stack<IOperation>([root]);
        while (open.TryPop(out var operation))
        {
            if (operation is IAnonymousFunctionOperation lambda)
            {
                // runs when a delegate of its type is called, or at once if a library method gets it
                var (called, type) = (Key(lambda), DelegateType(lambda));
                // A later call of a delegate tells only its type, so it is taken to reach each
                // lambda registered for that type.
                register("delegate " + type).Calls.Add(called);
                if (IsPassedToLibrary(lambda)) into.Calls.Add(called);
                continue;
            }
            // Declaring a local function doesn't run it; a call brings in its key. As the root it
            // is the body being read, and then it must be walked.
            if (operation is ILocalFunctionOperation && operation != root) continue;
            Visit(operation, into, register, isConstructor);
            foreach (var child in operation.ChildOperations) open.Push(child);
        }
    }

    /// <summary>
    /// Finds the delegate type that a lambda or method group is turned into, looking through
    /// conversions and parentheses. The "?" of a nullable type is cut off so that the name equals
    /// the one Visit builds for the call.
    /// </summary>
    static string DelegateType(IOperation operation)
    {
        var at = operation.Parent;
        while (at is IConversionOperation or IParenthesizedOperation) at = at.Parent;
        return at is IDelegateCreationOperation { Type: { } type } ? type.ToString()!.TrimEnd('?') : "?";
    }

    /// <summary>
    /// Tells whether a delegate goes straight into a call of a method without source, which may run
    /// it at once: list.ForEach(x =&gt; n += x) gives true. For an own method it gives false,
    /// because the delegate call in that method's body is seen by itself. Choices by ?: and ?? are
    /// looked through.
    /// </summary>
    static bool IsPassedToLibrary(IOperation operation)
    {
        for (var at = operation.Parent; at != null; at = at.Parent)
            if (at is IArgumentOperation { Parent: IInvocationOperation call }) return call.TargetMethod.DeclaringSyntaxReferences.IsEmpty && call.TargetMethod.OriginalDefinition.DeclaringSyntaxReferences.IsEmpty;
            else if (at is not (IConversionOperation or IDelegateCreationOperation or IParenthesizedOperation or IConditionalOperation or ICoalesceOperation)) return false;
        return false;
    }

    /// <summary>
    /// Tells whether an operation stands where something is stored, and by isRead whether the old
    /// value is used too: false for "a = 1", true for "a += 1".
    /// </summary>
    static bool IsTarget(IOperation operation, out bool isRead)
    {
        isRead = false;
        // Climbs out of tuples and implicit conversions, so that b in "(a, b) = ..." is recognised
        // through the whole left side.
        var (child, parent) = (operation, operation.Parent);
        while (parent is ITupleOperation or IConversionOperation { IsImplicit: true } && parent != null) (child, parent) = (parent, parent.Parent);
        switch (parent)
        {
            // Compound and coalescing assignments are assignments as well, so they must be tested
            // before the general case, which would leave isRead false.
            case ICompoundAssignmentOperation compound when compound.Target == child: isRead = true; return true;
            case ICoalesceAssignmentOperation coalesce when coalesce.Target == child: isRead = true; return true;
            case IAssignmentOperation assignment when assignment.Target == child: return true;
            case IIncrementOrDecrementOperation: isRead = true; return true;
            // An argument by ref or out counts as both read and written.
            case IArgumentOperation { Parameter.RefKind: RefKind.Ref or RefKind.Out }: isRead = true; return true;
            default: return false;
        }
    }

    /// <summary>
    /// Handles one operation without its children, which Collect visits by itself.
    /// </summary>
    static void Visit(IOperation operation, Effect into, Func<string, Effect> register, bool isConstructor)
    {
        switch (operation)
        {
            case IFieldReferenceOperation or IPropertyReferenceOperation or ILocalReferenceOperation or IParameterReferenceOperation or IArrayElementReferenceOperation or IEventReferenceOperation:
                bool writes = IsTarget(operation, out bool reads);
                // What isn't a target is read. In "a = b" a is only written and b only read; in "a
                // += b" a is both.
                Touch(operation, into, !writes || reads, writes, IsFresh(operation, isConstructor));
                break;
            // Must come before the general invocation. The key is the one under which lambdas and
            // method groups of this type are registered.
            case IInvocationOperation { TargetMethod.MethodKind: MethodKind.DelegateInvoke } call:
                into.Calls.Add("delegate " + call.TargetMethod.ContainingType.ToString()!.TrimEnd('?'));
                break;
            case IInvocationOperation call: Call(call.TargetMethod, call.Instance, call.Arguments, into); break;
            case IObjectCreationOperation { Constructor: { } constructor } creation: Call(constructor, null, creation.Arguments, into); break;
            case IBinaryOperation { OperatorMethod: { } method }: Call(method, null, [], into); break;
            case IUnaryOperation { OperatorMethod: { } method }: Call(method, null, [], into); break;
            case IConversionOperation { OperatorMethod: { } method }: Call(method, null, [], into); break;
            // A method named without being called is treated like a lambda: reachable through its
            // delegate type, and at once if a library method gets it.
            case IMethodReferenceOperation reference:
                register("delegate " + DelegateType(reference)).Calls.Add(Key(reference.Method));
                if (IsPassedToLibrary(reference)) into.Calls.Add(Key(reference.Method));
                break;
            // Such a loop reads the elements without any element reference in the tree.
            case IForEachLoopOperation loop when loop.Collection.Type is IArrayTypeSymbol array: into.Reads.Add("elements of " + array.ElementType); break;
            case ITypeParameterObjectCreationOperation: into.Calls.Add("new T"); break;
        }
    }

    /// <summary>Whether the owner of a member has just been created, so that nothing else knows it.</summary>
    static bool IsFresh(IOperation operation, bool isConstructor)
    {
        // Holds for members of "this" in a constructor and for those set in an initialiser, as X
        // in new A { X = 1 }. A member of any other object isn't fresh, even inside a constructor.
        var instance = (operation as IMemberReferenceOperation)?.Instance as IInstanceReferenceOperation;
        return instance != null && (isConstructor || instance.ReferenceKind == InstanceReferenceKind.ImplicitReceiver);
    }

    /// <summary>
    /// Names the place behind an operation and enters it as read, written or both. Members are
    /// named without their object, so a.X and b.X count as one place; this may report a conflict
    /// where there is none, but doesn't miss one between two names for the same object.
    /// </summary>
    static void Touch(IOperation place, Effect into, bool reads, bool writes, bool isFresh)
    {
        void Add(string name)
        {
            if (reads) into.Reads.Add(name);
            if (writes) into.Writes.Add(name);
        }
        switch (place)
        {
            case IFieldReferenceOperation { Field: var field } reference:
                // These values stay the same once set, so no order can matter to them.
                if (field.IsConst || field is { IsStatic: true, IsReadOnly: true, Type.IsValueType: true }) return;
                // A backing field goes by the name of its property, as for automatic accessors in
                // Read.
                if (!isFresh) Add(Key(field.AssociatedSymbol is IPropertySymbol property ? property : field));
                // A field of a structure lies inside the variable that holds it: "p.X = 1" with a
                // structure p writes both X and p.
                if (writes && field.ContainingType.IsValueType && reference.Instance != null) Touch(reference.Instance, into, false, true, false);
                break;
            case IPropertyReferenceOperation { Property: var property } reference:
                bool isOwn = !property.OriginalDefinition.DeclaringSyntaxReferences.IsEmpty;
                // Own properties act through their accessors, which are followed as calls. Library
                // properties have no body here: those that return a reference count as elements of
                // their type, others of a class as the state of that class, unless it is in pure.
                if (isOwn)
                {
                    bool isAuto = isFresh && property.ContainingType.GetMembers().OfType<IFieldSymbol>().Any(field => SymbolEqualityComparer.Default.Equals(field.AssociatedSymbol, property));
                    // An override may declare only one of the accessors; the other is then found
                    // in a property it overrides.
                    if (!isAuto && reads && property.GetMethod != null) into.Calls.Add(Key(Inherited(property, p => p.GetMethod) ?? property.GetMethod));
                    if (!isAuto && writes && Inherited(property, p => p.SetMethod) is { } setter) into.Calls.Add(Key(setter));
                }
                else if (property.ReturnsByRef || property.ReturnsByRefReadonly) Add("elements of " + property.Type);
                else if (property.ContainingType.IsReferenceType && !pure.Contains(TypeName(property.ContainingType))) Add("state of " + TypeName(property.ContainingType));
                // Setting a property of a structure changes the variable that holds the structure,
                // as with fields.
                if (writes && property.ContainingType.IsValueType && reference.Instance != null) Touch(reference.Instance, into, false, true, false);
                break;
            case ILocalReferenceOperation { Local: var local }: if (!local.IsConst) Add(Key(local)); break;
            case IParameterReferenceOperation { Parameter: var parameter }: Add(Key(parameter)); break;
            // Arrays aren't told apart: a[0] and b[1] are the same place if their element types
            // are equal.
            case IArrayElementReferenceOperation element: Add("elements of " + element.Type); break;
            case IEventReferenceOperation { Event: var raised }: Add(Key(raised)); break;
            case ITupleOperation { Elements: var elements }:
                foreach (var element in elements) Touch(element, into, reads, writes, isFresh);
                break;
            // A variable declared here can't have been used before, and a discard stores nothing.
            case IDeclarationExpressionOperation or IDiscardOperation or IInstanceReferenceOperation: break;
            case IParenthesizedOperation { Operand: var inner }: Touch(inner, into, reads, writes, isFresh); break;
            case IInvocationOperation: break;
            // Anything else, such as access by pointer, shares one name, so two such accesses
            // conflict if one of them writes.
            default: Add("memory"); break;
        }
    }

    /// <summary>
    /// Looks up the chain of overridden properties for the nearest one that declares the wanted
    /// accessor; null if none does.
    /// </summary>
    static IMethodSymbol? Inherited(IPropertySymbol property, Func<IPropertySymbol, IMethodSymbol?> accessor)
    {
        for (var at = property; at != null; at = at.OverriddenProperty)
            if (accessor(at) is { } found) return found;
        return null;
    }

    /// <summary>
    /// The full name without type arguments, as in the list pure. All lists thus share
    /// "System.Collections.Generic.List", whatever they hold.
    /// </summary>
    static string TypeName(ITypeSymbol type) => type.OriginalDefinition.ToDisplayString(new SymbolDisplayFormat(typeQualificationStyle: SymbolDisplayTypeQualificationStyle.NameAndContainingTypesAndNamespaces));

    /// <summary>
    /// Enters a call by key if the method has source, and otherwise estimates its effects from the
    /// type, the name and the arguments.
    /// </summary>
    static void Call(IMethodSymbol method, IOperation? instance, IEnumerable<IArgumentOperation> arguments, Effect into)
    {
        if (!method.OriginalDefinition.DeclaringSyntaxReferences.IsEmpty || !(method.ReducedFrom ?? method).DeclaringSyntaxReferences.IsEmpty)
        {
            into.Calls.Add(Key(method));
            return;
        }
        if (method.ContainingType is not { } type) return;
        if (!method.IsImplicitlyDeclared && type.Locations.Any(place => place.IsInSource)) { into.Calls.Add(Key(method)); return; }
        var name = TypeName(type);
        // A library method may use the arrays it gets, also when they are converted to an
        // interface first. Array.Sort on an int[] reads and writes "elements of int"; Enumerable
        // and String are taken as only reading.
        foreach (var argument in arguments)
            if (argument.Value is { } value && (value is IConversionOperation conversion ? conversion.Operand : value).Type is IArrayTypeSymbol array)
            {
                into.Reads.Add("elements of " + array.ElementType);
                if (name != "System.Linq.Enumerable" && name != "System.String") into.Writes.Add("elements of " + array.ElementType);
            }
            else if (argument.Value.Type is { IsReferenceType: true, DeclaringSyntaxReferences.IsEmpty: true } used && !pure.Contains(TypeName(used))) into.Reads.Add("state of " + TypeName(used));
        // A new object, a structure or a type in pure has no shared state to record.
        if (method.MethodKind == MethodKind.Constructor || !type.IsReferenceType || pure.Contains(name)) return;
        into.Reads.Add("state of " + name);
        // Methods count as changing their object unless the name is one of these or starts with
        // Get. So list.Add conflicts with list.Contains, but two calls of Contains don't conflict.
        // Two writes to the console keep their order for the same reason.
        if (!method.Name.StartsWith("Get") && method.Name is not ("Contains" or "ContainsKey" or "TryGetValue" or "Exists" or "Find" or "FindIndex" or "FindAll" or "IndexOf"
            or "ConvertAll" or "ToArray" or "ToString" or "Equals" or "TrueForAll" or "FindLast" or "IsMatch")) into.Writes.Add("state of " + name);
    }
}
