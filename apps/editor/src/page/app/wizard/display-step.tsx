import { ProjectCreationOptionsSchema } from "@halvane/shared/model/project-options";
import { ChoiceField } from "../../form/choice-field";
import { Checkbox, Select } from "../../form/controls";
import { Field } from "../../form/field";
import { NumberField } from "../../form/number-field";
import { boundsAt } from "../../form/schema-bounds";
import { SCALING_FILTERS } from "../../project/settings/setting-choices";
import { resolutionPresets, WINDOW_MODES } from "./choices";
import type { StepProps } from "./project-wizard";

const CUSTOM = "custom";

export function DisplayStep({ options, change }: StepProps) {
  const { resolution } = options;
  const preset = resolutionPresets.findIndex(
    ({ width, height }) => width === resolution.width && height === resolution.height,
  );

  return (
    <>
      <Field label="Resolution preset" className="form-wide">
        <Select
          value={preset < 0 ? CUSTOM : preset}
          onChange={({ target }) => {
            const chosen = resolutionPresets[Number(target.value)];
            if (chosen) change({ resolution: { ...chosen } });
          }}
        >
          {resolutionPresets.map(({ width, height }, index) => (
            <option key={index} value={index}>
              {width} × {height}
            </option>
          ))}
          <option value={CUSTOM}>Custom</option>
        </Select>
      </Field>
      <NumberField
        label="Width"
        asTyped
        {...boundsAt(ProjectCreationOptionsSchema, "resolution.width")}
        value={resolution.width}
        onChange={(width) => change({ resolution: { ...resolution, width } })}
      />
      <NumberField
        label="Height"
        asTyped
        {...boundsAt(ProjectCreationOptionsSchema, "resolution.height")}
        value={resolution.height}
        onChange={(height) => change({ resolution: { ...resolution, height } })}
      />
      <ChoiceField
        label="Scaling filter"
        help='Set by "Pixel-perfect rendering".'
        value={options.scalingMode}
        choices={SCALING_FILTERS}
        onChoose={(scalingMode) => change({ scalingMode })}
      />
      <ChoiceField
        label="Default window mode"
        value={options.fullscreenMode}
        choices={WINDOW_MODES}
        onChoose={(fullscreenMode) => change({ fullscreenMode })}
      />
      <Checkbox
        label="Pixel-perfect rendering"
        checked={options.pixelPerfect}
        onChange={(pixelPerfect) => change({ pixelPerfect })}
      />
      <Checkbox
        label="Integer scaling"
        help="The game always fills the window."
        checked={options.integerScaling}
        onChange={(integerScaling) => change({ integerScaling })}
      />
    </>
  );
}
