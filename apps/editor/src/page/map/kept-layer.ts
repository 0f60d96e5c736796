import type { GameMap } from "@halvane/shared/model/maps";
import { useLayoutEffect } from "react";
import { useEditorStore } from "../store/editor-store";
import { createViewState } from "../view-state/create-view-state";

/** The layer that the author selected last, by map. */
const useLastLayers = createViewState<Record<string, string>>({});

export function selectLayer(mapId: string, layerId: string): void {
  useLastLayers.setState({ [mapId]: layerId });
  useEditorStore.getState().setLayer(layerId);
}

/** The store opens each map on its first layer. An author who comes back goes on painting on the one they left. */
export function useKeptLayer({ id, layers }: GameMap): void {
  const activeLayerId = useEditorStore((state) => state.activeLayerId);
  const lastLayerId = useLastLayers((lastLayers) => lastLayers[id]);
  useLayoutEffect(() => {
    const isThere = layers.some((layer) => layer.id === lastLayerId);
    if (lastLayerId && isThere && lastLayerId !== activeLayerId) selectLayer(id, lastLayerId);
  }, [id, layers, activeLayerId, lastLayerId]);
}
