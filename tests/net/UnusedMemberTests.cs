/*
 * Searches the client's and the server's code for places that read or call a member marked with
 * the Unused attribute, and fails with a list of them. It works in two stages: names of marked
 * members are gathered from syntax alone, then the semantic model is asked only about identifiers
 * with such a name, which spares resolving the rest. Class names in the XML templates are plain
 * text to the compiler, so they are matched separately.
 */
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Ironveil.Tests;

/// <summary>Checks that <see cref="UnusedAttribute"/> is true. Only unused members may use each other.</summary>
public class UnusedMemberTests : EngineFixture
{
    [Fact]
    public void Nothing_reads_or_calls_what_is_marked_as_unused()
    {
        var code = new SourceCode();
        // Names are taken from the client's declarations; the server's code is only searched for
        // uses of them.
        var marked = code.Client.SyntaxTrees.AsParallel().SelectMany(MarkedNames).ToHashSet();
        // With an empty set, nothing could be found and the test would pass without having checked
        // anything.
        Assert.Contains(nameof(iuConverter), marked);

        var uses = new[] { code.Client, code.Server }.SelectMany(project => project.SyntaxTrees
                .AsParallel()
                .SelectMany(file => UsesOf(marked, file, project)))
            .ToList();
        // A template gives only a text, which could also be the name of a marked method or field,
        // so the client must have a marked type of that name.
        uses.AddRange(ClassesInTemplates()
            .Where(use => marked.Contains(use.Class))
            .Where(use => code.Client.GetSymbolsWithName(use.Class, SymbolFilter.Type).Any(IsMarked))
            .Distinct()
            .Select(use => $"{use.File} uses {use.Class}"));
        Assert.True(uses.Count == 0, string.Join('\n', uses));
    }

    static IEnumerable<string> MarkedNames(SyntaxTree file) =>
        from declaration in file.GetRoot().DescendantNodes().OfType<MemberDeclarationSyntax>()
        where IsMarked(declaration)
        from name in NamesOf(declaration)
        select name.Text;

    /// <summary>
    /// One field declaration can introduce several names: "int a, b;" gives a and b, whose tokens
    /// lie deeper in the tree. Other members hold their name as a direct child token, while a
    /// return type is a node of its own and isn't picked up.
    /// </summary>
    static IEnumerable<SyntaxToken> NamesOf(MemberDeclarationSyntax declaration) => declaration switch
    {
        BaseFieldDeclarationSyntax field => field.Declaration.Variables.Select(variable => variable.Identifier),
        _ => declaration.ChildTokens().Where(token => token.IsKind(SyntaxKind.IdentifierToken)),
    };

    static IEnumerable<string> UsesOf(HashSet<string> marked, SyntaxTree file, Compilation project)
    {
        // Types are member declarations too, so code anywhere inside a marked class may use marked
        // members.
        var names = file.GetRoot().DescendantNodes()
            .OfType<SimpleNameSyntax>()
            .Where(name => marked.Contains(name.Identifier.Text) && !IsSet(name))
            .Where(name => !name.Ancestors().OfType<MemberDeclarationSyntax>().Any(IsMarked))
            .ToList();
        // Other members may have the same name, so the compiler has to say what each one refers to.
        var model = project.GetSemanticModel(file);
        return
            from name in names
            where IsMarked(SourceCode.Resolve(name, model))
            select $"{SourceCode.PlaceOf(name)} uses {name}";
    }

    static IEnumerable<(string File, string Class)> ClassesInTemplates() =>
        from file in Directory.EnumerateFiles(Assets.BuiltIn.Folder, "*.xml", SearchOption.AllDirectories)
        from classes in Regex.Matches(File.ReadAllText(file), " class=\"([^\"]*)\"")
        from name in classes.Groups[1].Value.Split(' ')
        select (Path.GetFileName(file), name);

    static bool IsMarked(MemberDeclarationSyntax declaration) =>
        declaration.AttributeLists.SelectMany(list => list.Attributes).Any(a => a.Name.ToString() == "Unused");

    /// <summary>
    /// A use of a generic member refers to a constructed symbol, so the attribute is looked up on
    /// its definition. A name that can't be resolved counts as unmarked.
    /// </summary>
    static bool IsMarked(ISymbol? symbol) =>
        symbol?.OriginalDefinition.GetAttributes().Any(a => a.AttributeClass?.Name == nameof(UnusedAttribute)) == true;

    /// <summary>
    /// Whether the code only gives it a value, as in <c>a.Name = 1</c>, <c>a.Name[0] = 1</c>, <c>(x, a.Name) = pair</c>
    /// and <c>Read(out a.Name)</c>.
    /// </summary>
    static bool IsSet(SimpleNameSyntax name)
    {
        // Climbs to the largest expression that still stands for the member. In "a.Name[0] = 1" it
        // goes from Name to a.Name to a.Name[0], the left side of the assignment. In "a.Name.X =
        // 1" it stops at a.Name, which is read to reach X.
        SyntaxNode place = name;
        while (place.Parent is MemberBindingExpressionSyntax or TupleExpressionSyntax
            || place.Parent is MemberAccessExpressionSyntax access && access.Name == place
            || place.Parent is ElementAccessExpressionSyntax element && element.Expression == place
            || place.Parent is ArgumentSyntax { Parent: TupleExpressionSyntax })
            place = place.Parent;

        // Only "=" and "out" leave the old value unread. "+=" reads it first and a "ref" argument
        // may, so both count as uses.
        return place.Parent switch
        {
            AssignmentExpressionSyntax set => set.Left == place && set.IsKind(SyntaxKind.SimpleAssignmentExpression),
            ArgumentSyntax argument => argument.RefKindKeyword.IsKind(SyntaxKind.OutKeyword),
            _ => false,
        };
    }
}
