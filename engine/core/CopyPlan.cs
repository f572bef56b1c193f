using System.Reflection;
using System.Reflection.Emit;

namespace Ironveil.Engine;

/// <summary>
/// How the stored values of one class are copied. Numbers, texts and other plain values go over in one compiled
/// method: by reflection they would cost most of the time that a new screen takes.
/// </summary>
sealed class CopyPlan
{
    static readonly Dictionary<Type, CopyPlan> Known = [];

    /// <summary>From the original to its copy.</summary>
    public readonly Action<object, object> CopyPlain;

    /// <summary>Fields whose values may have to point into the copy.</summary>
    public readonly FieldInfo[] Others;

    CopyPlan(Type type)
    {
        var fields = Copier.FieldsOf(type);
        Others = fields.Where(f => !IsPlain(f)).ToArray();

        var method = new DynamicMethod("Copy" + type.Name, null, [typeof(object), typeof(object)], type, skipVisibility: true);
        var code = method.GetILGenerator();
        foreach (var field in fields.Where(IsPlain))
        {
            code.Emit(OpCodes.Ldarg_1);
            code.Emit(OpCodes.Castclass, field.DeclaringType!);
            code.Emit(OpCodes.Ldarg_0);
            code.Emit(OpCodes.Castclass, field.DeclaringType!);
            code.Emit(OpCodes.Ldfld, field);
            code.Emit(OpCodes.Stfld, field);
        }

        code.Emit(OpCodes.Ret);
        CopyPlain = method.CreateDelegate<Action<object, object>>();
    }

    static bool IsPlain(FieldInfo field) => field.FieldType.IsValueType || field.FieldType == typeof(string);

    public static CopyPlan Of(Type type)
    {
        lock (Known)
        {
            if (!Known.TryGetValue(type, out var plan))
                Known[type] = plan = new CopyPlan(type);

            return plan;
        }
    }
}
