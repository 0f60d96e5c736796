import {
  addAttackBox,
  type CellSize,
  changeShape,
  isBodyOrHurt,
  setBodyAndHurtBoxes,
} from "@halvane/shared/animation/frame-authoring";
import { characterFrameDefaults } from "@halvane/shared/combat/geometry";
import { ANIMATION_BOX_KINDS, type AnimationBox } from "@halvane/shared/model/animations";
import type { CSSProperties } from "react";
import { Button } from "../../form/button";
import { Select } from "../../form/controls";
import { applyChange, type Change } from "../../store/edit-record";
import { BOX_COLORS } from "../preview/draw-frame";
import { type EditedFrame, editClipAt, editFrame } from "./edit-frame";
import { SmallNumber } from "./small-number";

const UNUSED: ReadonlySet<AnimationBox["kind"]> = new Set(["interaction", "detection"]);

export function BoxSection({ edited, cell }: { edited: EditedFrame; cell: CellSize }) {
  const { boxes } = edited.clip.frames[edited.position]!;
  const carried = boxes.filter(isBodyOrHurt);
  return (
    <section className="stack">
      <h4>Collision & contact</h4>
      <p className="panel-note">
        Coordinates start at the foot origin. X goes right; Y goes down. Body boxes block walking, hurt boxes
        receive hits, and attack boxes deal hits on this frame. For walking, the game always uses the body box
        of the first "idle" frame.
      </p>
      {boxes.map((box, index) => (
        <BoxCard key={index} box={box} index={index} edited={edited} />
      ))}
      <div className="button-row">
        <Button
          small
          data-once
          onClick={() => editFrame(edited, "Add attack box", (frame) => addAttackBox(frame, cell))}
        >
          Add attack box
        </Button>
        <Button
          small
          onClick={() =>
            editClipAt(edited, "Set body and hurt boxes on clip", (clip) =>
              setBodyAndHurtBoxes(clip, characterFrameDefaults(cell.frameWidth, cell.frameHeight).boxes),
            )
          }
        >
          Set body & hurt defaults
        </Button>
        <Button
          small
          disabled={carried.length === 0}
          onClick={() =>
            editClipAt(edited, "Copy body and hurt boxes through clip", (clip) =>
              setBodyAndHurtBoxes(clip, carried),
            )
          }
        >
          Copy body & hurt to all frames
        </Button>
      </div>
    </section>
  );
}

interface BoxCardProps {
  box: AnimationBox;
  index: number;
  edited: EditedFrame;
}

function BoxCard({ box, index, edited }: BoxCardProps) {
  const { kind, shape } = box;
  const { shape: form, ...numbers } = shape;
  const name = `Box ${index + 1}`;
  const edit = (label: string, change: Change<AnimationBox>) =>
    editFrame(edited, label, ({ boxes }) => applyChange(boxes[index], change));
  const setSize = (size: object) =>
    edit("Resize or move combat box", (stored) => void Object.assign(stored.shape, size));
  return (
    <div className="card frame-card" style={{ "--mark": BOX_COLORS[kind] } as CSSProperties}>
      <div className="card-heading">
        {kind} · {index + 1}
      </div>
      <div className="frame-card-fields">
        <Select
          aria-label={`${name} kind`}
          value={kind}
          onChange={({ target }) => {
            const chosen = ANIMATION_BOX_KINDS.find((known) => known === target.value)!;
            edit("Change box kind", { kind: chosen });
          }}
        >
          {ANIMATION_BOX_KINDS.map((known) => (
            <option key={known}>{known}</option>
          ))}
        </Select>
        <Select
          aria-label={`${name} shape`}
          value={form}
          onChange={({ target }) =>
            edit("Change box shape", {
              shape: changeShape(shape, target.value === "circle" ? "circle" : "rectangle"),
            })
          }
        >
          <option value="rectangle">Rectangle</option>
          <option value="circle">Circle</option>
        </Select>
        {Object.entries(numbers).map(([key, value]) => (
          <SmallNumber
            key={key}
            name={name}
            label={key}
            min={key === "x" || key === "y" ? undefined : 1}
            value={value}
            onChange={(next) => setSize({ [key]: next })}
          />
        ))}
        {kind === "attack" && (
          <SmallNumber
            name={name}
            label="damage multiplier"
            min={0}
            max={100}
            value={box.damageMultiplier}
            onChange={(multiplier) =>
              edit("Change frame damage multiplier", { damageMultiplier: multiplier })
            }
          />
        )}
      </div>
      {UNUSED.has(kind) && <p className="panel-note">The game doesn't use this kind of box.</p>}
      <Button
        small
        look="quiet"
        data-once
        onClick={() => editFrame(edited, "Remove combat box", (frame) => void frame.boxes.splice(index, 1))}
      >
        Remove {kind} box
      </Button>
    </div>
  );
}
