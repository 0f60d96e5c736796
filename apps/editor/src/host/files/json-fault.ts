const TOKEN =
  /[ \t\r\n\ufeff]*("[^"\\\t\r\n]*(?:\\(?:["\\/bfnrt]|u[\da-fA-F]{4})[^"\\\t\r\n]*)*"|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?|true|false|null|[[\]{},:])/gy;

/** The characters with which a value begins; 0 stands for numbers, `true`, `false` and `null`. */
const VALUE = '"0[{';
const AFTER: Readonly<Record<string, string>> = { "[": `${VALUE}]`, "{": '"}', ":": VALUE };

/**
 * Finds the first line with invalid JSON, and whether it only lacks a comma at its end. The error of `JSON.parse`
 * often has no position.
 */
export function findJsonFault(text: string) {
  const faultAt = (index: number, lacksComma = false) => ({ line: lineOf(text, index), lacksComma });
  /** The closing brackets of the open lists and records. */
  const ends: string[] = [];
  let allowed = VALUE;
  let position = 0;
  for (const { 0: whole, 1: token = "" } of text.matchAll(TOKEN)) {
    const sign = /^["[\]{},:]/.exec(token)?.[0] ?? "0";
    if (!allowed.includes(sign)) {
      const lacksComma = allowed.startsWith(",") && VALUE.includes(sign) && /^\s*\n/.test(whole);
      return faultAt(position, lacksComma);
    }
    position += whole.length;
    if (sign === "[") ends.push("]");
    else if (sign === "{") ends.push("}");
    else if (sign === "]" || sign === "}") ends.pop();
    const end = ends.at(-1) ?? "";
    const isName = sign === '"' && !allowed.includes("0");
    if (isName) allowed = ":";
    else if (sign === ",") allowed = end === "}" ? '"' : VALUE;
    else allowed = AFTER[sign] ?? (end && `,${end}`);
  }
  const rest = text.slice(position).search(/\S/);
  if (rest >= 0) return faultAt(position + rest);
  return allowed === "" ? undefined : faultAt(position);
}

export const lineOf = (text: string, index: number) => text.slice(0, index).split("\n").length;
