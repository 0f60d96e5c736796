import { clearMapRegion, copyMapRegion, pasteMapRegion } from "@halvane/shared/maps/regions";
import { Button } from "../../form/button";
import { useMapEditor } from "../map-editor-state";
import { activeMap, applyMapOperation } from "../painting/edit-active-map";
import { PanelSection } from "./panel-section";

const editor = useMapEditor.getState;

export function copySelection() {
  const { selection } = editor();
  const map = activeMap();
  if (map && selection) useMapEditor.setState({ mapClip: copyMapRegion(map, selection) ?? null });
}

export function cutSelection() {
  copySelection();
  clearSelection("Cut selection");
}

export function pasteClip() {
  const { selection, mapClip } = editor();
  if (!selection || !mapClip) return;
  applyMapOperation("Paste selection", (map) => pasteMapRegion(map, mapClip, selection.x, selection.y));
}

export function clearSelection(label = "Clear selection") {
  const { selection } = editor();
  if (selection) applyMapOperation(label, (map) => clearMapRegion(map, selection));
}

const deselect = () => useMapEditor.setState({ selection: null });

export function SelectionSection() {
  const selection = useMapEditor((state) => state.selection);
  const clip = useMapEditor((state) => state.mapClip);
  const none = !selection;

  return (
    <PanelSection title="Selection">
      <p className="muted">
        {selection
          ? `${selection.width} × ${selection.height} at ${selection.x}, ${selection.y}`
          : "Drag with the Select tool to choose an area."}
      </p>
      <div className="button-row">
        <Button small data-action="selection-copy" disabled={none} onClick={copySelection}>
          Copy
        </Button>
        <Button small data-action="selection-cut" disabled={none} onClick={cutSelection}>
          Cut
        </Button>
        <Button small data-action="selection-paste" disabled={none || !clip} onClick={pasteClip}>
          {clip ? `Paste (${clip.width}×${clip.height})` : "Paste"}
        </Button>
        <Button small data-action="selection-clear" disabled={none} onClick={() => clearSelection()}>
          Erase
        </Button>
        <Button small data-action="selection-deselect" disabled={none} onClick={deselect}>
          Deselect
        </Button>
      </div>
    </PanelSection>
  );
}
