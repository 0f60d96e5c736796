/*
 * Checks the plugin schemas and the functions that compare permissions, hooks and ids. The schema
 * cases spread one change over a small valid record, so a rejection comes from that change alone.
 * The last case parses its manifest before comparing, because the functions expect the lists that
 * parsing fills in.
 */
import { describe, expect, it } from "vitest";
import {
  extra,
  InstalledPluginSchema,
  missing,
  PluginConfigurationFieldSchema,
  PluginManifestSchema,
  unpermittedHooks,
  unusedPermissions,
} from "./plugins";

const small = {
  id: "studio.day-night-extras",
  name: "Extras",
  version: "1.0",
  engine: { minimumVersion: "0.1" },
  permissions: [],
};

describe("plugin manifests", () => {
  it("fills in the defaults of the smallest manifest", () => {
    expect(PluginManifestSchema.parse(small)).toEqual({
      ...small,
      author: "",
      description: "",
      configuration: [],
      hooks: [],
      contributes: { commonEventIds: [], switchIds: [], variableIds: [] },
    });
    expect(InstalledPluginSchema.parse({ manifest: small })).toMatchObject({
      enabled: true,
      configuration: {},
    });
  });

  // Dots separate segments that can't be empty, and a run of dashes needs a letter or digit on
  // both sides. "ab" has a valid form and fails only because it is shorter than 3 characters.
  it.each([
    ["abc", true],
    ["a.b-c.9", true],
    ["a--b", true],
    ["Abc", false],
    ["a_b", false],
    ["a.-b", false],
    ["ab-", false],
    ["a..b", false],
    [".ab", false],
    ["ab.", false],
    ["ab", false],
  ])("checks the id %s", (id, accepted) => {
    expect(PluginManifestSchema.safeParse({ ...small, id }).success).toBe(accepted);
  });

  // The explicit undefined overrides the list from `small`, and permissions have no default. Six
  // copies of a known permission break only the limit of 5.
  it.each([
    [{ permissions: undefined }],
    [{ permissions: Array(6).fill("ui") }],
    [{ hooks: [{ hook: "map-leave", commonEventId: "a" }] }],
  ])("rejects an invalid manifest (%#)", (change) => {
    expect(PluginManifestSchema.safeParse({ ...small, ...change }).success).toBe(false);
  });

  it("accepts 1 to 40 choices for a plugin setting", () => {
    const choice = { type: "choice", key: "k", label: "L", variableId: "v", defaultValue: "other" };
    const option = { value: "a", label: "A" };
    expect(PluginConfigurationFieldSchema.safeParse({ ...choice, choices: [option] }).success).toBe(true);
    expect(PluginConfigurationFieldSchema.safeParse({ ...choice, choices: [] }).success).toBe(false);
    expect(
      PluginConfigurationFieldSchema.safeParse({ ...choice, choices: Array(41).fill(option) }).success,
    ).toBe(false);
  });

  it("compares hooks with permissions", () => {
    const manifest = PluginManifestSchema.parse({
      ...small,
      permissions: ["events", "ui"],
      hooks: [
        { hook: "battle-start", commonEventId: "a" },
        { hook: "game-start", commonEventId: "a" },
      ],
    });
    // "battle-start" needs "combat", which isn't requested. "game-start" uses "events", so "ui" is
    // left without a hook.
    expect(unpermittedHooks(manifest)).toEqual(["battle-start"]);
    expect(unusedPermissions(manifest)).toEqual(["ui"]);
    expect(missing(["a", "b"], new Set(["b"]))).toEqual(["a"]);
    expect(extra(["b", "c"], new Set(["b"]))).toEqual(["c"]);
  });
});
