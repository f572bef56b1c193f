using System.Reflection;
using Xunit.Abstractions;
using Xunit.Sdk;

[assembly: TestFramework("Ironveil.Tests.SplitRun", "Ironveil.Tests")]

namespace Ironveil.Tests;

/// <summary>
/// Lets several processes share one test run. They get the same folder in the environment variable KX_TestClaims,
/// and a process only runs the classes for which it was the first to create a file there.
/// Without the variable, one process runs everything.
/// </summary>
public sealed class SplitRun(IMessageSink diagnostics) : XunitTestFramework(diagnostics)
{
    static readonly string? Claims = Environment.GetEnvironmentVariable("KX_TestClaims");

    protected override ITestFrameworkExecutor CreateExecutor(AssemblyName assembly) =>
        new Executor(assembly, SourceInformationProvider, DiagnosticMessageSink);

    static bool Claim(string testClass)
    {
        if (Claims is null)
            return true;

        var file = Path.Combine(Claims, testClass);
        try
        {
            new FileStream(file, FileMode.CreateNew).Dispose();
            return true;
        }
        catch (IOException) when (File.Exists(file))
        {
            return false;
        }
    }

    sealed class Executor(AssemblyName assembly, ISourceInformationProvider sources, IMessageSink diagnostics)
        : XunitTestFrameworkExecutor(assembly, sources, diagnostics)
    {
        protected override async void RunTestCases(
            IEnumerable<IXunitTestCase> cases, IMessageSink results, ITestFrameworkExecutionOptions options)
        {
            using var runner = new Runner(TestAssembly, cases, DiagnosticMessageSink, results, options);
            await runner.RunAsync();
        }
    }

    sealed class Runner(
        ITestAssembly assembly,
        IEnumerable<IXunitTestCase> cases,
        IMessageSink diagnostics,
        IMessageSink results,
        ITestFrameworkExecutionOptions options)
        : XunitTestAssemblyRunner(assembly, cases, diagnostics, results, options)
    {
        /// <summary>Each test class is its own collection.</summary>
        protected override Task<RunSummary> RunTestCollectionAsync(
            IMessageBus bus, ITestCollection collection, IEnumerable<IXunitTestCase> cases,
            CancellationTokenSource cancellation)
        {
            var testClass = cases.First().TestMethod.TestClass.Class.Name;
            return Claim(testClass)
                ? base.RunTestCollectionAsync(bus, collection, cases, cancellation)
                : Task.FromResult(new RunSummary());
        }
    }
}
