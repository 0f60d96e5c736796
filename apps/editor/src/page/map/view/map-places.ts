import { createViewState } from "../../view-state/create-view-state";
import type { MapEditorState } from "../map-editor-state";

export interface MapPlace extends Pick<MapEditorState, "zoom" | "autoFit"> {
  left: number;
  top: number;
}

/** The last visible part of each map, by map id. */
export const useMapPlaces = createViewState<Record<string, MapPlace>>({});
