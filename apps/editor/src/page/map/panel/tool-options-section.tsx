import { Checkbox } from "../../form/controls";
import { NumberField } from "../../form/number-field";
import { useMapEditor } from "../map-editor-state";
import { PanelSection } from "./panel-section";

const MAX_TOLERANCE = 64;

export function ToolOptionsSection() {
  const rectangleFilled = useMapEditor((state) => state.rectangleFilled);
  const fillTolerance = useMapEditor((state) => state.fillTolerance);

  return (
    <PanelSection title="Tool options">
      <Checkbox
        data-field="rectangle-filled"
        label="Rectangle fills its interior"
        checked={rectangleFilled}
        onChange={(rectangleFilled) => useMapEditor.setState({ rectangleFilled })}
      />
      <NumberField
        label="Fill tolerance"
        inline
        whole
        data-field="fill-tolerance"
        min={0}
        max={MAX_TOLERANCE}
        value={fillTolerance}
        onChange={(fillTolerance) => useMapEditor.setState({ fillTolerance })}
      />
      <p className="panel-note">
        An autotiled area is dozens of consecutive tile ids that read as one material; a small tolerance lets
        a fill cross it.
      </p>
    </PanelSection>
  );
}
