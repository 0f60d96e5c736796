import type { Cell } from "@halvane/shared/maps/cells";
import type { CellRect } from "@halvane/shared/maps/map-points";
import type { MapClip } from "@halvane/shared/maps/regions";
import type { ResizeAnchor } from "@halvane/shared/maps/resize-map";
import type { GameMap } from "@halvane/shared/model/maps";
import { createViewState } from "../view-state/create-view-state";
import type { CopiedEvent } from "./copied-event";
import type { CopiedPiece } from "./copied-piece";
import type { ToolId } from "./painting/tools";
import { readFavoriteTileIds } from "./palette/favorite-tiles";

export const ALL_CATEGORIES = "All";

export interface Selection extends CellRect {
  mapId: string;
}

export interface PointedCell extends Cell {
  /** The cell under the pointer, which differs if a character is drawn there whose event is on another cell. */
  under?: Cell;
}

/**
 * The map editor's settings and selection. They last while the project is open and are never saved in it. Only the
 * clipboard is kept for the next project.
 */
export interface MapEditorState {
  tool: ToolId;
  /** The side of the square brush, in cells. */
  brushSize: number;
  selectedRegionId: number;
  /** A fill treats tiles as equal if their ids differ by at most this number. */
  fillTolerance: number;
  rectangleFilled: boolean;
  showGrid: boolean;
  showCollision: boolean;
  /** The cell that a press applies to. */
  pointer: PointedCell | null;
  /** The first corner of the rectangle, line or selection that is being drawn. The pointer is the other corner. */
  spanStart: Cell | null;

  zoom: number;
  /** True while the zoom follows the size of the view. */
  autoFit: boolean;

  search: string;
  category: string;
  favoritesOnly: boolean;
  showTerrainPieces: boolean;
  favoriteTileIds: ReadonlySet<number>;
  /** One list per tileset, because each tileset has its own tile ids. The most recent tile comes first. */
  recentTileIds: Readonly<Record<string, readonly number[]>>;

  selectedStampId: string;
  stampSearch: string;
  /** A message that tells the author what the last stamp did. */
  stampReport: string;

  selection: Selection | null;
  /** The area that was last cut or deleted, with its tiles and the map's events as they were before. */
  emptied: (Selection & Pick<MapClip, "layers"> & Pick<GameMap, "events">) | null;
  copiedPiece: CopiedPiece | null;
  /** Null if `copiedPiece` is set, because there is only one clipboard. */
  copiedEvent: CopiedEvent | null;

  showLayers: boolean;
  /** The titles of the panel's open sections. */
  openSections: ReadonlySet<string>;
  /** The title of the section to scroll to. */
  wantedSection: string | null;
  resizeAnchor: ResizeAnchor;
  /** True if the new cells of an enlarged map get the map's ground. */
  resizeFills: boolean;
}

const initialState = (): MapEditorState => ({
  tool: "pencil",
  brushSize: 1,
  selectedRegionId: 1,
  fillTolerance: 0,
  rectangleFilled: true,
  showGrid: false,
  showCollision: false,
  pointer: null,
  spanStart: null,
  zoom: 1,
  autoFit: true,
  search: "",
  category: ALL_CATEGORIES,
  favoritesOnly: false,
  showTerrainPieces: false,
  favoriteTileIds: readFavoriteTileIds(),
  recentTileIds: {},
  selectedStampId: "",
  stampSearch: "",
  stampReport: "",
  selection: null,
  emptied: null,
  copiedPiece: null,
  copiedEvent: null,
  showLayers: false,
  openSections: new Set(["Selection"]),
  wantedSection: null,
  resizeAnchor: "top-left",
  resizeFills: false,
});

export const useMapEditor = createViewState(initialState, ({ copiedPiece, copiedEvent }) => ({
  copiedPiece,
  copiedEvent,
}));

/** Clears the search and all filters of the palette except "Individual terrain joins". */
export const showAllTiles = () =>
  useMapEditor.setState({ search: "", category: ALL_CATEGORIES, favoritesOnly: false });
