import { addMapLayer } from "@halvane/shared/maps/layers";
import { createId } from "@halvane/shared/model/record-ids";
import { useEditorStore } from "../../store/editor-store";
import { replaceMap } from "../../store/replace-map";
import { activeMap } from "./edit-active-map";

/** Adds an empty layer on top of the active map and returns its id. */
export function addLayer(): string | undefined {
  const map = activeMap();
  if (!map) return undefined;
  const id = createId("layer");
  const extended = addMapLayer(map, { id, name: `Layer ${map.layers.length + 1}`, role: "details" });
  useEditorStore.getState().mutateBundle("Add tile layer", (bundle) => replaceMap(bundle, extended));
  return id;
}
