/*
 * Compares event values and works out their new values. Equality is decided without conversion,
 * while order goes by size for two numbers and by text otherwise. Arithmetic comes in two forms: a
 * plain one that leaves limits to its caller, and a guarded one for variables, whose calculations
 * throw on non-numeric operands, division by zero or a non-finite result.
 */
import type { CommandOfType } from "../model/commands";
import type { ComparisonOperator } from "../model/conditions";
import type { ValueOperation } from "../model/event-values";
import type { VariableValue } from "./host";

export function compare(
  left: number | string,
  operator: ComparisonOperator,
  right: number | string,
): boolean {
  switch (operator) {
    case "=":
      return left === right;
    case "!=":
      return left !== right;
    case ">":
      return left > right;
    case ">=":
      return left >= right;
    case "<":
      return left < right;
    default:
      return left <= right;
  }
}

/** Values of different types are never equal. `<` and `>` compare them as text. */
export function compareVariable(
  left: VariableValue,
  operator: ComparisonOperator,
  right: VariableValue,
): boolean {
  // Equality is settled before any conversion, so the number 5 and the text "5" differ here,
  // although both become "5" below.
  if (operator === "=") return left === right;
  if (operator === "!=") return left !== right;
  if (typeof left === "number" && typeof right === "number") return compare(left, operator, right);
  // Text order goes character by character: 10 counts as smaller than "9", because "1" sorts
  // before "9".
  return compare(String(left), operator, String(right));
}

/** Neither rounds nor clamps: the caller knows the limits of the value. */
export function applyOperation(current: number, operation: ValueOperation, amount: number): number {
  if (operation === "set") return amount;
  return operation === "add" ? current + amount : current - amount;
}

function calculate(
  current: number,
  operation: Exclude<CommandOfType<"setVariable">["operation"], "set">,
  value: number,
): number {
  switch (operation) {
    case "add":
      return current + value;
    case "subtract":
      return current - value;
    case "multiply":
      return current * value;
    case "divide":
      if (value === 0) throw new RangeError("A variable cannot be divided by zero.");
      return current / value;
  }
}

export function applyVariable(
  current: VariableValue,
  operation: CommandOfType<"setVariable">["operation"],
  value: VariableValue,
): VariableValue {
  // Setting may change the variable's type, so it returns before the check that both operands are
  // numbers.
  if (operation === "set") return value;
  if (typeof current !== "number" || typeof value !== "number") {
    throw new TypeError(`Variable operation "${operation}" requires numeric values.`);
  }
  const result = calculate(current, operation, value);
  // A save can't contain an infinite number, so the player could never save this game again.
  if (!Number.isFinite(result)) throw new RangeError("A variable cannot hold a number this large.");
  return result;
}
