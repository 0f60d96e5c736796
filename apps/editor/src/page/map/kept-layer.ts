import type { GameMap } from "@halvane/shared/model/maps";
import { useLayoutEffect } from "react";
import { useEditorStore } from "../store/editor-store";
import { createViewState } from "../view-state/create-view-state";

/** The last selected layer of each map, by map id. */
const useLastLayers = createViewState<Record<string, string>>({});

export function selectLayer(mapId: string, layerId: string): void {
  useLastLayers.setState({ [mapId]: layerId });
  useEditorStore.getState().setLayer(layerId);
}

/** Restores the layer that the author selected last, because the store opens each map on its first layer. */
export function useKeptLayer({ id, layers }: GameMap): void {
  const activeLayerId = useEditorStore((state) => state.activeLayerId);
  const lastLayerId = useLastLayers((lastLayers) => lastLayers[id]);
  useLayoutEffect(() => {
    const isThere = layers.some((layer) => layer.id === lastLayerId);
    if (lastLayerId && isThere && lastLayerId !== activeLayerId) selectLayer(id, lastLayerId);
  }, [id, layers, activeLayerId, lastLayerId]);
}
