import { plainNumber } from "@halvane/runtime/input/typed-number";
import type { VariableDefinition } from "@halvane/shared/model/variables";

type DefaultValue = VariableDefinition["defaultValue"];

/** The default value after the author has changed the variable's type. */
export function emptyDefault(type: VariableDefinition["type"]): DefaultValue {
  if (type === "number") return 0;
  return type === "boolean" ? false : "";
}

export function defaultText(value: DefaultValue): string {
  return typeof value === "object" ? JSON.stringify(value) : String(value);
}

/** Parses the typed default value. A text that isn't a number yet leaves a number unchanged. */
export function readDefault(text: string, { type, defaultValue }: VariableDefinition): DefaultValue {
  if (type === "boolean") return text === "true";
  if (type !== "number") return text;
  const typed = Number(plainNumber(text, "."));
  return Number.isFinite(typed) ? typed : defaultValue;
}
