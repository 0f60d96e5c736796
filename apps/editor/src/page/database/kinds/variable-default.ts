import { plainNumber } from "@halvane/runtime/input/typed-number";
import type { VariableDefinition } from "@halvane/shared/model/variables";

type DefaultValue = VariableDefinition["defaultValue"];

/** What a variable holds when its type has just been chosen. */
export function emptyDefault(type: VariableDefinition["type"]): DefaultValue {
  if (type === "number") return 0;
  return type === "boolean" ? false : "";
}

export function defaultText(value: DefaultValue): string {
  return typeof value === "object" ? JSON.stringify(value) : String(value);
}

/** The default that a typed text stands for. A text that is no number yet leaves a number as it was. */
export function readDefault(text: string, { type, defaultValue }: VariableDefinition): DefaultValue {
  if (type === "boolean") return text === "true";
  if (type !== "number") return text;
  const typed = Number(plainNumber(text, "."));
  return Number.isFinite(typed) ? typed : defaultValue;
}
