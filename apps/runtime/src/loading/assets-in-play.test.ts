import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Asset } from "@halvane/shared/model/assets";
import { expect, it } from "vitest";
import { DEFAULT_SOUNDS } from "../core/default-sounds";
import { assetsInPlay, assetsToPreload } from "./assets-in-play";

function projectWithLibrary() {
  const project = createSmallProject();
  const sheet = project.assets[0]!;
  const addPicture = (id: string, role: Asset["metadata"]["role"]) =>
    project.assets.push({ ...sheet, id, path: `assets/${id}.png`, metadata: { ...sheet.metadata, role } });
  addPicture("asset-wolf", "sprite-sheet");
  addPicture("asset-howl", "effect-overlay");
  addPicture("asset-panel", "gui");
  addPicture("asset-attic", "tileset");
  addPicture("asset-impact", "effect");
  const [clip] = project.animations;
  project.animations.push({
    ...clip!,
    id: "clip-wolf",
    ownerId: "wolf",
    assetId: "asset-wolf",
    overlays: [
      {
        kind: "effect",
        assetId: "asset-howl",
        frameWidth: 16,
        frameHeight: 16,
        originX: 8,
        originY: 8,
        layer: "front",
      },
    ],
  });
  project.tilesets.push({ ...project.tilesets[0]!, id: "tileset-attic", assetId: "asset-attic" });
  return project;
}

const idsAtStart = (project: ReturnType<typeof createSmallProject>) =>
  assetsToPreload(project).map(({ id }) => id);

it("leaves out music and unused assets", () => {
  expect(idsAtStart(projectWithLibrary())).toEqual(["asset-hero", "asset-chime", "asset-impact"]);
});

it("leaves out a map's song that was imported among pictures", () => {
  const project = createSmallProject();
  const song = { ...project.assets.find(({ type }) => type === "audio")!, id: "asset-song" };
  project.assets.push({ ...song, category: "tilesets" });
  project.maps[0]!.musicAssetId = song.id;
  expect(idsAtStart(project)).not.toContain(song.id);
});

it("always loads the project's own fonts, which no record names", () => {
  const project = createSmallProject();
  const font = { ...project.assets[0]!, id: "asset-letters", type: "font", category: "fonts" } as const;
  project.assets.push({ ...font, metadata: { role: "font" } });
  expect(idsAtStart(project)).toContain("asset-letters");
});

it("follows names through animations, tilesets and bindings", () => {
  const project = projectWithLibrary();
  project.database.enemies[0]!.animationSetId = "wolf";
  project.maps[1]!.tilesetId = "tileset-attic";
  project.gui[0]!.widgets[0]!.binding = "asset:asset-panel";
  expect(idsAtStart(project)).toEqual([
    "asset-hero",
    "asset-chime",
    "asset-wolf",
    "asset-howl",
    "asset-panel",
    "asset-attic",
    "asset-impact",
  ]);
});

it("finds sounds named by maps and events, and sounds that the game plays by itself", () => {
  const project = createSmallProject();
  const music = project.assets.find(({ category }) => category === "music")!;
  const chime = project.assets.find(({ id }) => id === "asset-chime")!;
  const heardAnyway = [DEFAULT_SOUNDS.levelUp, "asset-footstep-grass"];
  const unheard = ["asset-footstep-snow", "asset-sfx-alarm"];
  project.assets.push({ ...music, id: "asset-unheard" });
  for (const id of [...heardAnyway, ...unheard]) project.assets.push({ ...chime, id });
  project.audio.push({ ...project.audio[0]!, assetId: "asset-sfx-alarm" });
  const idsInPlay = assetsInPlay(project).map(({ id }) => id);
  expect(idsInPlay).toEqual(expect.arrayContaining([music.id, chime.id, ...heardAnyway]));
  for (const id of ["asset-unheard", ...unheard]) expect(idsInPlay).not.toContain(id);
});
