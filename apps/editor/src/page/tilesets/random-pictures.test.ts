import { isDeepStrictEqual } from "node:util";
import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { expandGenrePack } from "@halvane/shared/content/packs/expand-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { seededRandom } from "@halvane/shared/fixtures/seeded-random";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { setMapTiles } from "@halvane/shared/maps/cell-edits";
import { plainTile } from "@halvane/shared/maps/plain-tiles";
import { RESIZE_ANCHORS, resizeMapAnchored } from "@halvane/shared/maps/resize-map";
import { geometryOf, type SheetGeometry } from "@halvane/shared/maps/sheet-geometry";
import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { changeTiles } from "../map/painting/edit-active-map";
import { useEditorStore } from "../store/editor-store";
import { changeGeometry, changeImage, tileEditor } from "./edit-tileset";
import { withoutMissingTiles } from "./missing-tiles";

const SEED = Number(process.env.HALVANE_RANDOM_SEED ?? 4);
const CRYPT = "tileset-fantasy-crypt";
const store = useEditorStore.getState;
const project = () => store().openedProject!.bundle;
const asRead = (bundle: ProjectBundle) => ProjectBundleSchema.parse(JSON.parse(JSON.stringify(bundle)));
const open = (bundle: ProjectBundle) =>
  store().loadProject({ rootPath: "/willow", bundle: asRead(bundle), recoveryAvailable: false });

/** Opens rooms of a genre pack, and returns the author's own and shipped sheets to choose from. */
function openRooms(): (string | undefined)[] {
  const { tilesets, maps, assets } = expandGenrePack(PACKS[0]!);
  const own = [
    { name: "large", width: 640, height: 400 },
    { name: "small", width: 64, height: 64 },
  ].map(({ name, ...size }) =>
    importedAsset({ name, relativePath: `assets/${name}.png`, type: "image" }, "tilesets", size),
  );
  const sheets = [...assets.filter(({ category }) => category === "tilesets"), ...own];
  open({
    ...createSmallProject(),
    tilesets: tilesets.filter(({ id }) => id === CRYPT),
    maps: maps.filter(({ tilesetId }) => tilesetId === CRYPT),
    assets: sheets,
  });
  return [undefined, `asset-${CRYPT}`, "asset-tileset-fantasy-interior", ...own.map(({ id }) => id)];
}

const tileset = () => project().tilesets[0]!;

type MadeOfSheet = SheetGeometry & Pick<Tileset, "tiles">;

/** The sheet's tile size and columns, and the tiles that the author has edited. */
function madeOfSheet(): MadeOfSheet {
  const { width = 0, height = 0 } =
    project().assets.find(({ id }) => id === tileset().assetId)?.metadata ?? {};
  const { tiles } = withoutMissingTiles(tileset(), [], { width, height }).tileset;
  const isPlain = (tile: TileDefinition) => isDeepStrictEqual(tile, plainTile(tile.id, tile.atlasIndex));
  return { ...geometryOf(tileset()), tiles: tiles.filter((tile) => !isPlain(tile)) };
}

it("keeps each picture's tiles through random changes of pictures, tiles and maps, and undoes all of them", () => {
  const pictures = openRooms();
  const below = seededRandom(SEED);
  const one = <Value>(values: readonly Value[]) => values[below(values.length)]!;
  const left = new Map<string | undefined, MadeOfSheet>();
  const mapId = project().maps[0]!.id;
  store().setMap(mapId);
  const work = {
    picture() {
      const wanted = one(pictures);
      left.set(tileset().assetId, madeOfSheet());
      changeImage(CRYPT, wanted);
      expect(madeOfSheet()).toEqual(left.get(wanted) ?? madeOfSheet());
    },
    kind() {
      const collisionKind = one(["passable", "blocked", "bridge"] as const);
      tileEditor(tileset(), [below(60)])("Change tile collision", (tile) =>
        Object.assign(tile, { collisionKind }),
      );
    },
    cut: () => changeGeometry(CRYPT, one(["tileWidth", "tileHeight"] as const), "Cut", one([16, 32])),
    paint() {
      const tileId = one(tileset().tiles).id;
      changeTiles("Paint", (map) =>
        setMapTiles(map, one(map.layers).id, [{ x: below(8), y: below(8), tileId }]),
      );
    },
    resize: () =>
      store().mutateMap("Resize", mapId, (map) =>
        resizeMapAnchored(map, 8 + below(30), 8 + below(30), one(RESIZE_ANCHORS)),
      ),
  };
  for (let day = 0; day < 6; day += 1) {
    const morning = project();
    for (let step = 0; step < 12; step += 1) one(Object.values(work))();
    const evening = project();
    expect(store().validationIssues.filter(({ id }) => id.startsWith("map-tile:"))).toEqual([]);
    while (store().historyPast.length > 0) store().undo();
    expect(project()).toEqual(morning);
    while (store().historyFuture.length > 0) store().redo();
    expect(project()).toEqual(evening);
    open(project());
    store().setMap(mapId);
  }
});
