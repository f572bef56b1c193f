using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Ironveil.Tests;

/// <summary>
/// Checks that the server only uses the code of the client that both share, and the table readers. A rule that the
/// server needs belongs in shared/rules, not in a screen.
/// </summary>
public class SharedCodeTests : EngineFixture
{
    static readonly string[] Shared = ["shared/", "client/foundation/tables/"];

    [Fact]
    public void The_server_only_uses_the_shared_code_of_the_client()
    {
        var server = new SourceCode().Server;
        var uses = server.SyntaxTrees
            .AsParallel()
            .SelectMany(file => UsesOfClient(file, server.GetSemanticModel(file)))
            .ToList();

        Assert.Contains(uses, use => use.Place == "shared/wire/Packet.cs");
        var wrong = uses.Where(use => !Shared.Any(use.Place.StartsWith))
            .Select(use => $"{use.From} uses {use.Name} of {use.Place}")
            .Distinct()
            .ToList();
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>All names in a file that refer to client code, with the file that declares them.</summary>
    static IEnumerable<(string From, string Name, string Place)> UsesOfClient(SyntaxTree file, SemanticModel model)
    {
        foreach (var name in file.GetRoot().DescendantNodes(descendIntoTrivia: true).OfType<SimpleNameSyntax>())
        {
            var symbol = SourceCode.Resolve(name, model);
            if (symbol is null or INamespaceSymbol)
                continue;

            // Generated members, such as a record's constructor, are declared nowhere and count as part of their type.
            var fileOfType = DeclaringFiles(symbol.ContainingType).FirstOrDefault("");
            var declared = DeclaringFiles(symbol).DefaultIfEmpty(fileOfType).ToList();
            if (!declared[0].StartsWith("client/") && !declared[0].StartsWith("shared/"))
                continue;

            // A type with a shared part may be used. Its members are checked one by one.
            var place = declared.Find(p => Shared.Any(p.StartsWith)) ?? declared[0];
            yield return (SourceCode.PlaceOf(name), symbol.Name, place);
        }
    }

    static IEnumerable<string> DeclaringFiles(ISymbol? symbol) =>
        symbol?.OriginalDefinition.DeclaringSyntaxReferences.Select(part => part.SyntaxTree.FilePath) ?? [];
}
