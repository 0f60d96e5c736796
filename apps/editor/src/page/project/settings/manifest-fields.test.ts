import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { ProjectManifestSchema } from "@halvane/shared/model/manifest";
import { expect, it } from "vitest";
import { boundsAt } from "../../form/schema-bounds";
import { manifestValue, setManifestValue } from "./manifest-fields";
import { changeSetting, SETTINGS_SECTIONS } from "./settings-sections";

const fields = Object.values(SETTINGS_SECTIONS).flat(2);

it("has a manifest value for every field, and offers only valid choices", () => {
  const { manifest } = createSmallProject();
  for (const field of fields) {
    expect(manifestValue(manifest, field.path), field.label).toBeDefined();
    for (const [value] of field.kind === "choice" ? field.choices : []) {
      setManifestValue(manifest, field.path, value);
      expect(ProjectManifestSchema.safeParse(manifest).success, `${field.label}: ${value}`).toBe(true);
    }
  }
});

it("finds the minimum and maximum of every slider", () => {
  for (const { path } of fields.filter((field) => field.kind === "slider")) {
    const { min, max } = boundsAt(ProjectManifestSchema, path);
    expect(max, path).toBeGreaterThan(min!);
  }
});

it("removes an optional value", () => {
  const { manifest } = createSmallProject();
  setManifestValue(manifest, "settings.gameplay.formationId", undefined);
  expect("formationId" in manifest.settings.gameplay).toBe(false);
});

it("keeps the party mode and the size of the active party consistent", () => {
  const { manifest } = createSmallProject();
  const { gameplay } = manifest.settings;
  const change = (label: string, value: string | number) => {
    changeSetting(manifest, fields.find((field) => field.label === label)!, value);
    return [gameplay.partyMode, gameplay.maxActiveParty, gameplay.characterSwitching];
  };
  expect(change("Party mode", "single")).toEqual(["single", 1, false]);
  expect(change("Party mode", "party")).toEqual(["party", 3, true]);
  expect(change("Maximum active party", 2)).toEqual(["party", 2, true]);
  expect(change("Party mode", "party")).toEqual(["party", 2, true]);
  change("Party mode", "single");
  expect(change("Maximum active party", 4)).toEqual(["party", 4, false]);
});
