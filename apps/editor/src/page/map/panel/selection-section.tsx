import { Button } from "../../form/button";
import { copySelection, cutSelection, pasteClip } from "../clipboard";
import { useMapEditor } from "../map-editor-state";
import { clearSelection, deselect, useSelection } from "../selection";
import { PanelSection } from "./panel-section";

export function SelectionSection() {
  const selection = useSelection();
  const clip = useMapEditor((state) => state.copiedPiece?.cells);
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
