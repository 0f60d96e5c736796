import { Checkbox, NumberInput } from "../../form/controls";
import { Field } from "../../form/field";
import { useMapEditor } from "../map-editor-state";
import { PanelSection } from "./panel-section";

const MAX_TOLERANCE = 64;

export function ToolOptionsSection() {
  const rectangleFilled = useMapEditor((state) => state.rectangleFilled);
  const fillTolerance = useMapEditor((state) => state.fillTolerance);
  const setTolerance = (text: string) => {
    const tolerance = Math.min(MAX_TOLERANCE, Math.max(0, Number(text)));
    useMapEditor.setState({ fillTolerance: tolerance });
  };

  return (
    <PanelSection title="Tool options">
      <Checkbox
        data-field="rectangle-filled"
        label="Rectangle fills its interior"
        checked={rectangleFilled}
        onChange={({ target }) => useMapEditor.setState({ rectangleFilled: target.checked })}
      />
      <Field label="Fill tolerance" inline>
        <NumberInput
          whole
          data-field="fill-tolerance"
          min={0}
          max={MAX_TOLERANCE}
          value={fillTolerance}
          onChange={({ target }) => setTolerance(target.value)}
        />
      </Field>
      <p className="panel-note">
        An autotiled area is dozens of consecutive tile ids that read as one material; a small tolerance lets
        a fill cross it.
      </p>
    </PanelSection>
  );
}
