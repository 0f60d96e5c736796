import { plainNumber } from "@halvane/runtime/input/typed-number";

/** What a record accepts as a number. */
export interface NumberBounds {
  min?: number;
  max?: number;
  /** Only whole numbers; "cut" never rounds up. */
  whole?: boolean | "cut";
}

/** The number that the record takes for what the author typed; an emptied field counts as 0. */
export function numberFrom(text: string, { min = -Infinity, max = Infinity, whole }: NumberBounds): number {
  const typed = Number(text) || 0;
  return Math.min(max, Math.max(min, wholeNumber(typed, whole)));
}

function wholeNumber(typed: number, whole: NumberBounds["whole"]): number {
  if (!whole) return typed;
  return whole === "cut" ? Math.trunc(typed) : Math.round(typed);
}

/** Words as an author types them, separated by commas, also those of Arabic, Chinese and Japanese keyboards. */
export function parseTags(text: string): string[] {
  return text
    .split(/[,\u060C\uFF0C\u3001]/)
    .map((tag) => tag.trim())
    .filter((tag) => tag !== "");
}

/** Whole numbers likewise, also with blanks or semicolons between them; what is none is not a number. */
export const parseNumbers = (text: string): number[] =>
  parseTags(text.replace(/[;\s]/g, ",")).map((part) => Math.round(Number(plainNumber(part, "."))));

/** Sets an optional field, or removes it when there is no value. */
export function setOptional<Target extends object, Key extends keyof Target>(
  target: Target,
  field: Key,
  value: Target[Key] | "" | undefined,
): void {
  if (value === "" || value === undefined) delete target[field];
  else target[field] = value as Target[Key];
}
