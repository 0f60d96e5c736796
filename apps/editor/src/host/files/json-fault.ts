const TOKEN =
  /[ \t\r\n\ufeff]*("[^"\\\t\r\n]*(?:\\(?:["\\/bfnrt]|u[\da-fA-F]{4})[^"\\\t\r\n]*)*"|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?|true|false|null|[[\]{},:])/gy;

/** The signs with which a value begins; 0 stands for numbers and words. */
const VALUE = '"0[{';
const AFTER: Readonly<Record<string, string>> = { "[": `${VALUE}]`, "{": '"}', ":": VALUE };

/**
 * Finds the line from which on a text is no JSON, and whether it lacks a comma at its end. The parser tells the place by
 * the letters before it, or not at all.
 */
export function findJsonFault(text: string) {
  const faultAt = (index: number, lacksComma = false) => ({ line: lineOf(text, index), lacksComma });
  /** How the lists and records around the place end. */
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
