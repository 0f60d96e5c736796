import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { ProjectManifestSchema } from "@halvane/shared/model/manifest";
import { expect, it } from "vitest";
import { arrowBounds } from "../../form/schema-bounds";
import { manifestValue, setManifestValue } from "./manifest-fields";
import { SETTINGS_SECTIONS } from "./settings-sections";

const fields = Object.values(SETTINGS_SECTIONS).flat(2);

it("names a value of the manifest in every field, and only offers what the manifest accepts", () => {
  const { manifest } = createSmallProject();
  for (const field of fields) {
    expect(manifestValue(manifest, field.path), field.label).toBeDefined();
    for (const [value] of field.kind === "choice" ? field.choices : []) {
      setManifestValue(manifest, field.path, value);
      expect(ProjectManifestSchema.safeParse(manifest).success, `${field.label}: ${value}`).toBe(true);
    }
  }
});

it("finds both ends of every slider", () => {
  for (const { path } of fields.filter((field) => field.kind === "slider")) {
    const { min, max } = arrowBounds(ProjectManifestSchema, path);
    expect(max, path).toBeGreaterThan(min!);
  }
});

it("removes an optional value", () => {
  const { manifest } = createSmallProject();
  setManifestValue(manifest, "settings.gameplay.formationId", undefined);
  expect("formationId" in manifest.settings.gameplay).toBe(false);
});
