using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Ironveil.Tests;

/// <summary>
/// Checks that the server only uses the code of the client that both share: client/net and the table readers. A rule
/// that the server needs belongs in client/net/rules, not in a screen.
/// </summary>
public class SharedCodeTests : EngineFixture
{
    static readonly string[] Shared = ["client/net/", "client/foundation/tables/"];

    static readonly CSharpParseOptions Language = new(LanguageVersion.Latest);

    /// <summary>The usings that the projects' ImplicitUsings setting adds.</summary>
    const string ImplicitUsings = """
        global using System;
        global using System.Collections.Generic;
        global using System.IO;
        global using System.Linq;
        global using System.Net.Http;
        global using System.Threading;
        global using System.Threading.Tasks;
        """;

    readonly string root = Path.GetFullPath(Path.Combine(Assets.BuiltIn.Folder, ".."));

    [Fact]
    public void The_server_only_uses_the_shared_code_of_the_client()
    {
        var libraries = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Where(file => Path.GetFileName(file) is not ("Ironveil.Client.dll" or "Ironveil.Server.dll"))
            .Select(file => MetadataReference.CreateFromFile(file))
            .ToList();
        var client = CSharpCompilation.Create("Client", Read("client"), libraries,
            new(OutputKind.DynamicallyLinkedLibrary));
        var server = CSharpCompilation.Create("Server", Read("server"), [.. libraries, client.ToMetadataReference()],
            new(OutputKind.ConsoleApplication));

        var uses = server.SyntaxTrees
            .AsParallel()
            .SelectMany(file => UsesOfClient(file, server.GetSemanticModel(file)))
            .ToList();

        Assert.Contains(uses, use => use.Place == "client/net/wire/Packet.cs");
        var wrong = uses.Where(use => !Shared.Any(use.Place.StartsWith))
            .Select(use => $"{use.From} uses {use.Name} of {use.Place}")
            .Distinct()
            .ToList();
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    IEnumerable<SyntaxTree> Read(string folder) =>
        Directory.EnumerateFiles(Path.Combine(root, folder), "*.cs", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(root, file).Replace('\\', '/'))
            .Where(file => !file.StartsWith(folder + "/obj/"))
            .Select(file => CSharpSyntaxTree.ParseText(File.ReadAllText(Path.Combine(root, file)), Language, file))
            .Append(CSharpSyntaxTree.ParseText(ImplicitUsings, Language));

    /// <summary>All names in a file that refer to client code, with the file that declares them.</summary>
    static IEnumerable<(string From, string Name, string Place)> UsesOfClient(SyntaxTree file, SemanticModel model)
    {
        foreach (var name in file.GetRoot().DescendantNodes(descendIntoTrivia: true).OfType<SimpleNameSyntax>())
        {
            var info = model.GetSymbolInfo(name);
            var symbol = info.Symbol ?? info.CandidateSymbols.FirstOrDefault();
            if (symbol is IMethodSymbol { ReducedFrom: { } extension })
                symbol = extension;

            if (symbol is null or INamespaceSymbol)
                continue;

            // Generated members, such as a record's constructor, are declared nowhere and count as part of their type.
            var fileOfType = DeclaringFiles(symbol.ContainingType).FirstOrDefault("");
            var declared = DeclaringFiles(symbol).DefaultIfEmpty(fileOfType).ToList();
            if (!declared[0].StartsWith("client/"))
                continue;

            // A type with a shared part may be used. Its members are checked one by one.
            var place = declared.Find(p => Shared.Any(p.StartsWith)) ?? declared[0];
            var line = name.GetLocation().GetLineSpan().StartLinePosition.Line + 1;
            yield return ($"{file.FilePath}:{line}", symbol.Name, place);
        }
    }

    static IEnumerable<string> DeclaringFiles(ISymbol? symbol) =>
        symbol?.OriginalDefinition.DeclaringSyntaxReferences.Select(part => part.SyntaxTree.FilePath) ?? [];
}
