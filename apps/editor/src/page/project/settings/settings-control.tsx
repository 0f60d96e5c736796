import { ProjectManifestSchema } from "@halvane/shared/model/manifest";
import { ChoiceField } from "../../form/choice-field";
import { Checkbox, ColorInput } from "../../form/controls";
import { Field } from "../../form/field";
import { NumberField } from "../../form/number-field";
import { RecordField } from "../../form/record-field";
import { boundsAt } from "../../form/schema-bounds";
import { SliderField } from "../../form/slider-field";
import { TextField } from "../../form/text-field";
import { recordsIn } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";
import { type ManifestValue, manifestValue } from "./manifest-fields";
import { changeSetting, type SettingsField } from "./settings-sections";

interface SettingsControlProps {
  field: SettingsField;
  error?: string;
}

export function SettingsControl({ field, error }: SettingsControlProps) {
  const value = useEditorStore((state) => manifestValue(state.openedProject!.bundle.manifest, field.path));
  const change = (next: ManifestValue | undefined, groupKey?: string) =>
    useEditorStore
      .getState()
      .mutateBundle(field.edit, ({ manifest }) => changeSetting(manifest, field, next), groupKey);
  const { min, max, whole } = boundsAt(ProjectManifestSchema, field.path);
  const frame = { label: field.label, help: field.help, error };

  switch (field.kind) {
    case "text":
      return <TextField {...frame} value={String(value)} onChange={change} />;
    case "number":
      return (
        <NumberField
          {...frame}
          asTyped
          min={field.min ?? min}
          max={max}
          whole={whole}
          step={field.step ?? 1}
          value={Number(value)}
          onChange={change}
        />
      );
    case "choice":
      return <ChoiceField {...frame} value={String(value)} choices={field.choices} onChoose={change} />;
    case "record":
      return <RecordSetting field={field} frame={frame} value={value} change={change} />;
    case "slider":
      return (
        <SliderField
          {...frame}
          min={min}
          max={max}
          step={field.step}
          value={Number(value)}
          onChange={(value) => change(value, field.groupKey)}
        />
      );
    case "color":
      return (
        <Field {...frame}>
          <ColorInput value={String(value)} onPick={change} />
        </Field>
      );
    case "check":
      return <Checkbox label={field.label} checked={Boolean(value)} onChange={change} />;
  }
}

interface RecordSettingProps {
  field: Extract<SettingsField, { kind: "record" }>;
  frame: { label: string; help?: string; error?: string };
  value: ManifestValue | undefined;
  change: (id: string | undefined) => void;
}

function RecordSetting({ field, frame, value, change }: RecordSettingProps) {
  const records = useEditorStore((state) => recordsIn(state.openedProject!.bundle, field.list));
  return (
    <RecordField
      {...frame}
      value={value === undefined ? undefined : String(value)}
      records={records}
      none={field.none}
      onChoose={(id) => change(id || undefined)}
    />
  );
}
