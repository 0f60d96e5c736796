import { plainNumber } from "@halvane/runtime/input/typed-number";

/** The numbers that a record accepts. */
export interface NumberBounds {
  min?: number;
  max?: number;
  /** Whole numbers only. "cut" rounds toward zero. */
  whole?: boolean | "cut";
}

/** Converts typed text to a number that the record accepts. An empty field counts as 0. */
export function numberFrom(text: string, { min = -Infinity, max = Infinity, whole }: NumberBounds): number {
  const typed = Number(text) || 0;
  return Math.min(max, Math.max(min, wholeNumber(typed, whole)));
}

function wholeNumber(typed: number, whole: NumberBounds["whole"]): number {
  if (!whole) return typed;
  return whole === "cut" ? Math.trunc(typed) : Math.round(typed);
}

/** Splits a text at its commas, including Arabic, Chinese and Japanese ones. */
export function parseTags(text: string): string[] {
  return text
    .split(/[,\u060C\uFF0C\u3001]/)
    .map((tag) => tag.trim())
    .filter((tag) => tag !== "");
}

/** Splits a text into whole numbers at commas, semicolons and spaces. Anything else becomes `NaN`. */
export const parseNumbers = (text: string): number[] =>
  parseTags(text.replace(/[;\s]/g, ",")).map((part) => Math.round(Number(plainNumber(part, "."))));

/** Sets an optional field, or deletes it if the value is empty. */
export function setOptional<Target extends object, Key extends keyof Target>(
  target: Target,
  field: Key,
  value: Target[Key] | "" | undefined,
): void {
  if (value === "" || value === undefined) delete target[field];
  else target[field] = value as Target[Key];
}
