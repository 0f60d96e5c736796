import type { ResolveHook } from "node:module";
import { join } from "node:path";
import { pathToFileURL } from "node:url";

const ELECTRON = pathToFileURL(join(import.meta.dirname, "electron.js")).href;

/** Resolves `import … from "electron"` to this runtime's own module. */
export const resolve: ResolveHook = (specifier, context, next) =>
  specifier === "electron" ? { url: ELECTRON, shortCircuit: true } : next(specifier, context);
