/*
 * Builds a new project from each of two starter templates and checks its record counts, the music
 * of its map and that validation reports nothing.
 */
import { expect, it } from "vitest";
import { DEFAULT_PROJECT_OPTIONS } from "../model/project-options";
import { createProjectBundle } from "../templates/new-project";
import { validateProject } from "../validation/validate-project";

it.each([
  ["starter-assets", 421],
  ["themed-starter-assets", 434],
] as const)("gives a %s project pictures, sounds and music, and nothing to mend", (template, assets) => {
  const bundle = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template });
  // Only the asset count depends on the template; both expect 91 audio records.
  expect([bundle.assets.length, bundle.audio.length]).toEqual([assets, 91]);
  const [map] = bundle.maps;
  expect([map!.musicAssetId, map!.battleMusicAssetId]).toEqual(["asset-music-field", "asset-music-battle"]);
  expect(validateProject(bundle)).toEqual([]);
});
