import type { Asset } from "@halvane/shared/model/assets";
import {
  type BattleAnimationFrame,
  BattleAnimationFrameSchema,
} from "@halvane/shared/model/battle-animations";
import { Button } from "../../form/button";
import { Field } from "../../form/field";
import { NumberField } from "../../form/number-field";
import { RecordField } from "../../form/record-field";
import { boundsAt } from "../../form/schema-bounds";
import { Thumbnail } from "../artwork/thumbnail";
import { useProject } from "../fields/record-form";

const NUMBERS = [
  { key: "frameIndex", label: "Cell", edit: "Change animation frame cell" },
  { key: "durationMs", label: "Duration (ms)", edit: "Change animation frame duration" },
  { key: "offsetX", label: "Offset X", edit: "Move animation frame" },
  { key: "offsetY", label: "Offset Y", edit: "Move animation frame" },
  { key: "rotation", label: "Rotation (°)", edit: "Rotate animation frame" },
  { key: "scale", label: "Scale", step: 0.05, edit: "Scale animation frame" },
  { key: "opacity", label: "Opacity", step: 0.05, edit: "Fade animation frame" },
] as const;

interface AnimationFrameBlockProps {
  frame: BattleAnimationFrame;
  position: number;
  /** The sprite sheets for effects. */
  sheets: readonly Asset[];
  isOnly: boolean;
  faultOf: (field: keyof BattleAnimationFrame) => string | undefined;
  onChange: (label: string, change: Partial<BattleAnimationFrame>) => void;
  onDuplicate: () => void;
  onRemove: () => void;
}

export function AnimationFrameBlock({
  frame,
  position,
  sheets,
  isOnly,
  faultOf,
  onChange,
  onDuplicate,
  onRemove,
}: AnimationFrameBlockProps) {
  const sheet = useProject(({ assets }) => assets.find(({ id }) => id === frame.assetId));
  return (
    <fieldset className="card" aria-label={`Frame ${position + 1}`}>
      <div className="asset-picker row">
        {sheet && <Thumbnail asset={sheet} size={44} cell={frame.frameIndex} />}
        <RecordField
          label={`Frame ${position + 1} sheet`}
          error={frame.assetId === "" && "Choose a sheet."}
          value={frame.assetId}
          records={sheet && !sheets.includes(sheet) ? [...sheets, sheet] : sheets}
          none="Choose…"
          onChoose={(assetId) => onChange("Change animation frame sheet", { assetId })}
        />
        <Button small data-once onClick={onDuplicate}>
          Duplicate frame
        </Button>
        <Button small data-once disabled={isOnly} onClick={onRemove}>
          Remove frame
        </Button>
      </div>
      <div className="record-fields record-fields-small">
        {NUMBERS.map(({ key, edit, ...field }) => (
          <NumberField
            key={key}
            step={1}
            {...field}
            {...boundsAt(BattleAnimationFrameSchema, key)}
            error={faultOf(key)}
            asTyped
            value={frame[key]}
            onChange={(value) => onChange(edit, { [key]: value })}
          />
        ))}
        <Field label="Frame events">
          <output>{frame.events.map(({ type }) => type).join(", ") || "none"}</output>
        </Field>
      </div>
    </fieldset>
  );
}
