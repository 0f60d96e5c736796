export interface TextPosition {
  /** From 1. */
  line: number;
  /** From 1, in UTF-16 code units. */
  column: number;
}

interface Container {
  kind: "object" | "array";
  /** Whether it has put a key or an index on the current path. */
  onPath: boolean;
}

class JsonPathScanner {
  readonly #text: string;
  readonly #target: readonly string[];
  readonly #path: (string | number)[] = [];
  readonly #containers: Container[] = [];
  #position: TextPosition = { line: 1, column: 1 };
  #pendingKey: string | undefined;
  #valueExpected = false;
  #string: { start: TextPosition; content: string; escaped: boolean } | undefined;

  constructor(text: string, path: readonly PropertyKey[]) {
    this.#text = text;
    this.#target = path.map(String);
  }

  find(): TextPosition | undefined {
    for (let index = 0; index < this.#text.length; index += 1) {
      const character = this.#text[index]!;
      const found = this.#string ? this.#readString(character) : this.#readStructure(character, index);
      if (found) return found;
      this.#advance(character);
    }
    return undefined;
  }

  #advance(character: string): void {
    const { line, column } = this.#position;
    this.#position = character === "\n" ? { line: line + 1, column: 1 } : { line, column: column + 1 };
  }

  #atTarget(): boolean {
    return (
      this.#path.length === this.#target.length &&
      this.#path.every((part, index) => String(part) === this.#target[index])
    );
  }

  #readString(character: string): TextPosition | undefined {
    const string = this.#string!;
    // Escapes are kept as they are written: a key written with escapes is not found by its plain name.
    if (string.escaped) {
      string.content += character;
      string.escaped = false;
    } else if (character === "\\") {
      string.escaped = true;
    } else if (character === '"') {
      this.#string = undefined;
      if (this.#containers.at(-1)?.kind === "object" && !this.#valueExpected) {
        this.#pendingKey = string.content;
      } else if (this.#atTarget()) {
        return string.start;
      }
    } else {
      string.content += character;
    }
    return undefined;
  }

  #readStructure(character: string, index: number): TextPosition | undefined {
    switch (character) {
      case '"':
        this.#string = { start: this.#position, content: "", escaped: false };
        return undefined;
      case "{":
      case "[":
        if (this.#atTarget()) return this.#position;
        this.#open(character);
        return undefined;
      case "}":
      case "]":
        if (this.#containers.pop()?.onPath) this.#path.pop();
        this.#valueExpected = false;
        return undefined;
      case ":":
        this.#enterMember();
        return this.#atTarget() ? this.#nextValue(index + 1) : undefined;
      case ",":
        this.#nextElement();
        return undefined;
      default:
        return undefined;
    }
  }

  #open(bracket: "{" | "["): void {
    if (bracket === "[") this.#path.push(0);
    this.#containers.push({ kind: bracket === "[" ? "array" : "object", onPath: bracket === "[" });
    this.#valueExpected = false;
  }

  #enterMember(): void {
    const container = this.#containers.at(-1);
    if (this.#pendingKey !== undefined && container) {
      this.#path.push(this.#pendingKey);
      container.onPath = true;
      this.#pendingKey = undefined;
    }
    this.#valueExpected = true;
  }

  #nextElement(): void {
    const container = this.#containers.at(-1);
    if (container?.kind === "array") {
      this.#path.push(Number(this.#path.pop()) + 1);
    } else if (container?.onPath) {
      this.#path.pop();
      container.onPath = false;
    }
    this.#valueExpected = false;
  }

  /** The position of the first character after a colon that is not white space. */
  #nextValue(index: number): TextPosition {
    this.#advance(":");
    for (let next = index; next < this.#text.length && /\s/.test(this.#text[next]!); next += 1) {
      this.#advance(this.#text[next]!);
    }
    return this.#position;
  }
}

/** Where the value at `path` stands in a valid JSON text; the beginning of the text when it is not found. */
export function locateJsonPath(text: string, path: readonly PropertyKey[]): TextPosition {
  const found = path.length === 0 ? undefined : new JsonPathScanner(text, path).find();
  return found ?? { line: 1, column: 1 };
}
