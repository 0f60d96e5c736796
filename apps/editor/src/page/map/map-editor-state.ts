import type { Cell } from "@halvane/shared/maps/cells";
import type { CellRect } from "@halvane/shared/maps/map-points";
import type { ResizeAnchor } from "@halvane/shared/maps/resize-map";
import { createViewState } from "../view-state/create-view-state";
import type { CopiedEvent } from "./copied-event";
import type { CopiedPiece } from "./copied-piece";
import type { ToolId } from "./painting/tools";
import { readFavoriteTileIds } from "./palette/favorite-tiles";

export const ALL_CATEGORIES = "All";

export interface Selection extends CellRect {
  mapId: string;
}

/** What the author has set up in the map editor. It lasts while the project is open and is never stored in it. */
export interface MapEditorState {
  tool: ToolId;
  /** The side of the square brush, in cells. */
  brushSize: number;
  selectedRegionId: number;
  /** How far a tile's number may be from the first one's for a fill to take it in. */
  fillTolerance: number;
  rectangleFilled: boolean;
  showGrid: boolean;
  showCollision: boolean;
  /** The cell under the pointer. */
  pointer: Cell | null;
  /** Where the rectangle, line or selection begins that is being drawn; the pointer is its other end. */
  spanStart: Cell | null;

  zoom: number;
  /** The zoom follows the size of the view. */
  autoFit: boolean;

  search: string;
  category: string;
  favoritesOnly: boolean;
  showTerrainPieces: boolean;
  favoriteTileIds: ReadonlySet<number>;
  /** By tileset, the latest first: the same number is another tile in each. */
  recentTileIds: Readonly<Record<string, readonly number[]>>;

  selectedStampId: string;
  stampSearch: string;
  /** What came of the last stamp. */
  stampReport: string;

  selection: Selection | null;
  /** Where tiles were cut or deleted last. */
  emptied: Selection | null;
  copiedPiece: CopiedPiece | null;
  /** Copied since then, in place of a piece. */
  copiedEvent: CopiedEvent | null;

  showLayers: boolean;
  /** The titles of the panel's sections that are open. */
  openSections: ReadonlySet<string>;
  /** The title of the section that has to come into sight. */
  wantedSection: string | null;
  resizeAnchor: ResizeAnchor;
  /** New cells continue the map's ground. */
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

export const useMapEditor = createViewState(initialState);

/** Ends the search and all filters of the palette, apart from "Individual terrain joins". */
export const showAllTiles = () =>
  useMapEditor.setState({ search: "", category: ALL_CATEGORIES, favoritesOnly: false });
