/*
 * Reads a plugin's two JSON files and checks whether the plugin fits the engine. Reading goes in
 * stages: parse the text, validate it against the schema, then check rules that span several
 * fields or both files. A stage runs only if the one before it found nothing, and a reader returns
 * either data or diagnostics. Diagnostics carry a position in the original text, so the text is
 * passed along with the parsed data.
 */
import type { z } from "zod";
import { ENGINE_VERSION } from "../model/engine";
import {
  extra,
  missing,
  type PluginContributions,
  PluginContributionsSchema,
  type PluginManifest,
  PluginManifestSchema,
  permissionForHook,
  unpermittedHooks,
} from "../model/plugins";
import { describeValueFault } from "../model/value-faults";
import { compareVersions } from "../model/versions";
import { locateJsonFault, locateJsonPath, type TextPosition } from "./locate-json-path";

export interface PluginDiagnostic extends TextPosition {
  file: string;
  message: string;
}

/**
 * Each failure keeps the version bound that was broken and the running version, so the sentence
 * can be built later without the manifest.
 */
export type PluginCompatibilityResult =
  | { kind: "compatible" }
  | { kind: "engine-too-old"; requires: string; running: string }
  | { kind: "engine-too-new"; supportsUpTo: string; running: string };

export function pluginCompatibility(
  { engine }: PluginManifest,
  engineVersion: string = ENGINE_VERSION,
): PluginCompatibilityResult {
  const { minimumVersion, maximumVersion } = engine;
  // Both bounds are inclusive: engine 0.1.0 satisfies a minimum and a maximum of 0.1.0.
  if (compareVersions(engineVersion, minimumVersion) < 0) {
    return { kind: "engine-too-old", requires: minimumVersion, running: engineVersion };
  }
  // Without a maximum, all newer engines are accepted.
  if (maximumVersion && compareVersions(engineVersion, maximumVersion) > 0) {
    return { kind: "engine-too-new", supportsUpTo: maximumVersion, running: engineVersion };
  }
  return { kind: "compatible" };
}

export function describePluginCompatibility(result: PluginCompatibilityResult): string {
  switch (result.kind) {
    case "compatible":
      return "Compatible with this version of the engine.";
    case "engine-too-old":
      return `Needs engine ${result.requires} or newer; this is ${result.running}.`;
    case "engine-too-new":
      return `Supports engine ${result.supportsUpTo} at most; this is ${result.running}.`;
  }
}

/**
 * The optional `value` in the failing case lets callers destructure both fields and then test
 * `value` alone.
 */
type Reading<Value> =
  { value: Value; diagnostics: [] } | { value?: undefined; diagnostics: PluginDiagnostic[] };

function readRecord<Value>(text: string, schema: z.ZodType<Value>, file: string): Reading<Value> {
  let json: unknown;
  try {
    json = JSON.parse(text);
  } catch (failure) {
    const message = `Not readable as JSON: ${(failure as Error).message}. Look on this line and the one above for a missing or extra comma, quotation mark or bracket.`;
    // The position comes from a separate scan of the text, not from the wording of the engine's
    // error. The scan stops at the first token that doesn't fit, often one line below the mistake,
    // hence the hint in the message.
    return { diagnostics: [{ file, ...locateJsonFault(text), message }] };
  }
  const result = schema.safeParse(json, { error: describeValueFault });
  if (result.success) return { value: result.data, diagnostics: [] };
  // An issue can concern a key that the text lacks. Its position is then that of the innermost
  // object or list that exists. Issues with the root value have an empty path and get no prefix.
  const diagnostics = result.error.issues.map(({ path, message }) => ({
    file,
    ...locateJsonPath(text, path),
    message: path.length === 0 ? message : `${path.map(String).join(".")}: ${message}`,
  }));
  return { diagnostics };
}

function hookProblems(manifest: PluginManifest, text: string, file: string): PluginDiagnostic[] {
  // Points at the line where the key's list starts, not at a single entry. If the text leaves the
  // key out, this is the line of the root object.
  const at = (key: string, message: string) => ({
    file,
    line: locateJsonPath(text, [key]).line,
    column: 1,
    message,
  });
  const unpermitted = unpermittedHooks(manifest).map((hook) =>
    at(
      "permissions",
      `The "${hook}" hook needs the "${permissionForHook(hook)}" permission, which this plugin does not declare.`,
    ),
  );
  // Gives one diagnostic per binding, so two bindings to foreign events yield two messages on the
  // same line.
  const foreign = manifest.hooks
    .filter(({ commonEventId }) => !manifest.contributes.commonEventIds.includes(commonEventId))
    .map(({ hook, commonEventId }) =>
      at(
        "hooks",
        `The "${hook}" hook is bound to "${commonEventId}", which this plugin does not contribute. A plugin may only bind its own common events.`,
      ),
    );
  return [...unpermitted, ...foreign];
}

/**
 * Reports a setting with the key "__proto__": a record can't store a value under that key, so the author's choice
 * would be lost.
 */
function keyProblems({ configuration }: PluginManifest, text: string, file: string): PluginDiagnostic[] {
  // Finds the first such key; others show up once this one is renamed.
  const index = configuration.findIndex(({ key }) => key === "__proto__");
  if (index < 0) return [];
  const path = ["configuration", index, "key"];
  return [
    {
      file,
      ...locateJsonPath(text, path),
      message: `${path.join(".")}: "__proto__" can't be a key. Choose another one.`,
    },
  ];
}

/** Parses `plugin.json`. Returns either a manifest or diagnostics. */
export function readPluginManifest(
  text: string,
  file = "plugin.json",
): { manifest?: PluginManifest; diagnostics: PluginDiagnostic[] } {
  const { value: manifest, diagnostics } = readRecord(text, PluginManifestSchema, file);
  if (!manifest) return { diagnostics };
  // Needs the parsed manifest, because these checks read lists that the schema fills in when the
  // text omits them. Both kinds of problems are collected so the author sees them together.
  const problems = [...keyProblems(manifest, text, file), ...hookProblems(manifest, text, file)];
  return problems.length > 0 ? { diagnostics: problems } : { manifest, diagnostics: [] };
}

/**
 * Links each list in the contributions to the manifest list that declares its ids. `as const`
 * keeps the literal names, so both lookups stay typed. The order here is the order of the
 * diagnostics.
 */
const CONTRIBUTED_GROUPS = [
  { key: "commonEvents", declaredAs: "commonEventIds", label: "common event" },
  { key: "switches", declaredAs: "switchIds", label: "switch" },
  { key: "variables", declaredAs: "variableIds", label: "variable" },
] as const;

/** Parses `contributions.json`. Returns either contributions or diagnostics. */
export function readPluginContributions(
  text: string,
  manifest: PluginManifest,
  file = "contributions.json",
): { contributions?: PluginContributions; diagnostics: PluginDiagnostic[] } {
  const { value: contributions, diagnostics } = readRecord(text, PluginContributionsSchema, file);
  if (!contributions) return { diagnostics };
  const problems = CONTRIBUTED_GROUPS.flatMap(({ key, declaredAs, label }) => {
    const declared = manifest.contributes[declaredAs];
    const present = contributions[key].map(({ id }) => id);
    // Compares in both directions. With "here" and "gone" declared but "here" and "stray" present,
    // the first part reports "gone" and the second "stray".
    const messages = [
      ...missing(declared, new Set(present)).map(
        (id) => `plugin.json declares the ${label} "${id}", which is not in this file.`,
      ),
      ...extra(present, new Set(declared)).map(
        (id) =>
          `The ${label} "${id}" is here but not declared in plugin.json, so uninstalling would leave it behind.`,
      ),
    ];
    // An absent id has no position of its own, so all mismatches point at the start of the group's
    // list.
    return messages.map((message) => ({ file, ...locateJsonPath(text, [key]), message }));
  });
  return problems.length > 0 ? { diagnostics: problems } : { contributions, diagnostics: [] };
}
