import { existsSync, readFileSync } from "node:fs";
import { dirname, resolve } from "node:path";
import { digest, REPOSITORY } from "./shipped-picture";

/** Matches imports of code. Type imports can't change a picture. */
const IMPORTS = /^(?:import|export)\s+(?!type\b)(?:[^"';]*?\sfrom\s+)?"([^"]+)"/gm;

function sourceOf(imported: string, importer: string): string | undefined {
  const path = imported.startsWith("@halvane/shared/")
    ? resolve(REPOSITORY, "packages/shared/src", imported.slice("@halvane/shared/".length))
    : imported.startsWith(".")
      ? resolve(dirname(importer), imported)
      : undefined;
  return path && [path, `${path}.ts`].find((file) => /\.(ts|json)$/.test(file) && existsSync(file));
}

/**
 * Hashes a module with everything that it imports. If the digest hasn't changed, the module still draws the same
 * pictures.
 */
export function codeDigest(module: string): string {
  const texts = new Map<string, string>();
  const visit = (file: string) => {
    if (texts.has(file)) return;
    const text = readFileSync(file, "utf8");
    texts.set(file, text);
    for (const [, imported] of text.matchAll(IMPORTS)) {
      const source = sourceOf(imported!, file);
      if (source) visit(source);
    }
  };
  visit(module);
  return digest(
    [...texts.keys()]
      .sort()
      .map((file) => texts.get(file)!)
      .join("\n"),
  );
}
