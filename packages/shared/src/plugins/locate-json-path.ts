export interface TextPosition {
  /** The line, counted from 1. */
  line: number;
  /** The column, counted from 1 in UTF-16 code units. */
  column: number;
}

const STRING = /"(?:[^"\\\t\n\r]|\\(?:["\\/bfnrt]|u[\da-f]{4}))*"/iy;
const OTHER_SCALAR = /-?(?:0|[1-9]\d*)(?:\.\d+)?(?:[eE][+-]?\d+)?|true|false|null/y;

const pathKey = (path: readonly PropertyKey[]) => JSON.stringify(path.map(String));

/**
 * Parses JSON up to the first syntax error. Returns where each value starts, by its path, and where the parser
 * stopped.
 */
function readPositions(text: string): { starts: Map<string, number>; end: number } {
  const starts = new Map<string, number>();
  let index = 0;
  const take = (pattern: RegExp): string | undefined => {
    pattern.lastIndex = index;
    const token = pattern.exec(text)?.[0];
    if (token !== undefined) index += token.length;
    while (" \t\r\n".includes(text[index] ?? "none")) index += 1;
    return token;
  };
  const readValue = (path: readonly string[]): boolean => {
    starts.set(pathKey(path), index);
    const opening = take(/[[{]/y);
    if (!opening) return (take(STRING) ?? take(OTHER_SCALAR)) !== undefined;
    const closing = opening === "{" ? /\}/y : /\]/y;
    if (take(closing)) return true;
    let position = 0;
    do {
      let name = String(position);
      if (opening === "{") {
        const key = take(STRING);
        if (!key || !take(/:/y)) return false;
        name = JSON.parse(key);
      }
      if (!readValue([...path, name])) return false;
      position += 1;
    } while (take(/,/y));
    return take(closing) !== undefined;
  };
  take(/(?:)/y);
  readValue([]);
  return { starts, end: index };
}

function positionAt(text: string, index: number): TextPosition {
  const lines = text.slice(0, index).split("\n");
  return { line: lines.length, column: lines.at(-1)!.length + 1 };
}

/**
 * Returns the position of the value at `path` in valid JSON. If it's missing, returns the position of the innermost
 * object or list around it.
 */
export function locateJsonPath(text: string, path: readonly PropertyKey[]): TextPosition {
  const { starts } = readPositions(text);
  let length = path.length;
  while (length > 0 && !starts.has(pathKey(path.slice(0, length)))) length -= 1;
  return positionAt(text, starts.get(pathKey(path.slice(0, length))) ?? 0);
}

/** Returns the position of the first syntax error in invalid JSON. */
export const locateJsonFault = (text: string): TextPosition => positionAt(text, readPositions(text).end);
