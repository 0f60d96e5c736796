/*
 * Checks how plugin files are read and how problems are reported, above all that each diagnostic
 * points at the right place in the text. Expected lines and columns depend on the exact layout of
 * the sample JSON, so a change to the samples or to the order of their keys shifts them.
 */
import { describe, expect, it } from "vitest";
import { PluginManifestSchema } from "../model/plugins";
import { locateJsonPath } from "./locate-json-path";
import {
  describePluginCompatibility,
  pluginCompatibility,
  readPluginContributions,
  readPluginManifest,
} from "./plugin-files";

const manifest = (change: object = {}) => ({
  id: "studio.extras",
  name: "Extras",
  version: "1.0.0",
  engine: { minimumVersion: "0.1.0" },
  permissions: ["events"],
  ...change,
});

describe("locateJsonPath", () => {
  // Holds cases that could mislead a simple text search: escaped quotation marks and braces inside
  // a string, a key written with an escape, a value on the line after its key, and nested lists.
  const text = `{
  "name":
    "a \\"quoted\\" {name}",
  "pl\\u0061in": 1,
  "lists": [
    [],
    ["one", "two"],
    { "deep": [3, {"x": null}] }
  ], "after": true,
  "permissions": [
    "events",
    "ui"
  ]
}`;

  // List indexes work as numbers or strings. The last two paths don't exist, so they resolve to
  // the innermost value around them that does: the root, and the object at 8:19.
  it.each([
    [[], 1, 1],
    [["name"], 3, 5],
    [["plain"], 4, 17],
    [["lists"], 5, 12],
    [["lists", 0], 6, 5],
    [["lists", 1, 1], 7, 13],
    [["lists", "2"], 8, 5],
    [["lists", 2, "deep", 0], 8, 16],
    [["lists", 2, "deep", 1], 8, 19],
    [["lists", 2, "deep", 1, "x"], 8, 25],
    [["after"], 9, 15],
    [["permissions", 1], 12, 5],
    [["missing"], 1, 1],
    [["lists", 2, "deep", 1, "missing", 0], 8, 19],
  ])("finds %j at %i:%i", (path, line, column) => {
    expect(locateJsonPath(text, path)).toEqual({ line, column });
  });
});

describe("plugin compatibility", () => {
  // Both bounds are inclusive: 0.1.0 fits a range from 0.1.0 to 0.1.0.
  it.each([
    [{ minimumVersion: "0.1.0", maximumVersion: "0.1.0" }, "Compatible with this version of the engine."],
    [{ minimumVersion: "0.2" }, "Needs engine 0.2 or newer; this is 0.1.0."],
    [{ minimumVersion: "0", maximumVersion: "0.0.9" }, "Supports engine 0.0.9 at most; this is 0.1.0."],
  ])("of %j: %s", (engine, sentence) => {
    const result = pluginCompatibility(PluginManifestSchema.parse(manifest({ engine })), "0.1.0");
    expect(describePluginCompatibility(result)).toBe(sentence);
  });
});

describe("readPluginManifest", () => {
  // The indentation of 2 gives each key its own line, which the expected positions count on.
  const read = (change: object) => readPluginManifest(JSON.stringify(manifest(change), null, 2));

  it("returns a valid manifest with its defaults", () => {
    const { manifest: found, diagnostics } = read({});
    expect(found?.hooks).toEqual([]);
    expect(diagnostics).toEqual([]);
  });

  it.each([
    ["an extra comma", '{\n  "a": [\n    1,\n  ]\n}', 4, 3],
    ["a missing comma", '{\n  "a": 1\n  "b": 2\n}', 3, 3],
    ["a missing quotation mark", '{\n  "a": "one,\n  "b": 2\n}', 2, 8],
    ["curly quotation marks", '{\n  "a": “one”\n}', 2, 8],
    ["a missing bracket", '{\n  "a": { "b": true }\n', 3, 1],
    ["an extra bracket", '{\n  "a": -1.5e3\n}\n}', 4, 1],
    ["a comment", "{\n  // one\n}", 2, 3],
    ["a missing value", "", 1, 1],
  ])("finds %s in invalid JSON", (_, text, line, column) => {
    const { manifest: found, diagnostics } = readPluginManifest(text, "other.json");
    expect(found).toBeUndefined();
    // The rest of the message comes from the JavaScript engine and can differ, so only the prefix
    // is compared.
    expect(diagnostics).toEqual([
      { file: "other.json", line, column, message: expect.stringMatching(/^Not readable as JSON: /) },
    ]);
  });

  it("points at the invalid value", () => {
    expect(read({ version: "v1" }).diagnostics).toEqual([
      { file: "plugin.json", line: 4, column: 14, message: "version: Expected a version like 1.2.0." },
    ]);
    const hooks = [
      { hook: "game-start", commonEventId: "a" },
      { hook: "game-start", commonEventId: "not good" },
    ];
    // The first hook is valid, so the path must carry index 1, and the line must be that of the
    // second `commonEventId`.
    const [diagnostic] = read({ hooks }).diagnostics;
    expect(diagnostic?.message).toMatch(/^hooks\.1\.commonEventId: /);
    expect(diagnostic?.line).toBe(18);
  });

  it("rejects a key that can't store a setting", () => {
    const field = (key: string) => ({
      type: "boolean",
      key,
      label: "Rain",
      switchId: "switch-rain",
      defaultValue: true,
    });
    // "constructor" is accepted because a record can store it as a key of its own. Just the second
    // field is reported.
    const { manifest: found, diagnostics } = read({
      configuration: [field("constructor"), field("__proto__")],
    });
    expect(found).toBeUndefined();
    expect(diagnostics).toMatchObject([
      { line: 21, message: 'configuration.1.key: "__proto__" can\'t be a key. Choose another one.' },
    ]);
  });

  it("rejects hooks without permission, and hooks bound to common events of other plugins", () => {
    // This one binding breaks two rules, as the manifest declares neither the "combat" permission
    // nor any common events. Both problems are reported at once, each on the line of the list to
    // edit.
    const { manifest: found, diagnostics } = read({
      hooks: [{ hook: "battle-end", commonEventId: "theirs" }],
    });
    expect(found).toBeUndefined();
    expect(diagnostics).toEqual([
      {
        file: "plugin.json",
        line: 8,
        column: 1,
        message: 'The "battle-end" hook needs the "combat" permission, which this plugin does not declare.',
      },
      {
        file: "plugin.json",
        line: 11,
        column: 1,
        message:
          'The "battle-end" hook is bound to "theirs", which this plugin does not contribute. A plugin may only bind its own common events.',
      },
    ]);
  });
});

describe("readPluginContributions", () => {
  it("compares the file with the manifest's declarations", () => {
    const declaring = PluginManifestSchema.parse(manifest({ contributes: { switchIds: ["here", "gone"] } }));
    const record = (id: string) => ({ id, name: id, defaultValue: false });
    const read = (ids: string[]) =>
      readPluginContributions(`{\n "switches": ${JSON.stringify(ids.map(record))}}`, declaring);
    // Groups that the file omits are read as empty lists.
    expect(read(["here", "gone"])).toMatchObject({ diagnostics: [], contributions: { variables: [] } });
    const { contributions, diagnostics } = read(["here", "stray"]);
    expect(contributions).toBeUndefined();
    expect(diagnostics).toEqual(
      [
        'plugin.json declares the switch "gone", which is not in this file.',
        'The switch "stray" is here but not declared in plugin.json, so uninstalling would leave it behind.',
      ].map((message) => ({ file: "contributions.json", line: 2, column: 14, message })),
    );
  });
});
