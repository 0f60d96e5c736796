import type { Asset } from "@halvane/shared/model/assets";
import { BATTLE_ANIMATION_ANCHORS, type BattleAnimation } from "@halvane/shared/model/battle-animations";
import { newAnimationFrame } from "@halvane/shared/rules/new-database-records";
import { counted } from "@halvane/shared/text/counted";
import { useMemo } from "react";
import { AddButton } from "../../form/add-button";
import { ChoiceField } from "../../form/choice-field";
import { Field } from "../../form/field";
import { FormSection } from "../fields/form-section";
import { type RecordForm, useProject } from "../fields/record-form";
import { AnimationFrameBlock } from "./animation-frame-block";

const MOST_FRAMES = 120;

const isEffectSheet = ({ metadata, category }: Asset) =>
  metadata.role === "effect" || metadata.role === "projectile" || category === "animations";

export function BattleAnimationForm({ entry, update, faults }: RecordForm<BattleAnimation>) {
  const { frames, anchor } = entry;
  const assets = useProject((bundle) => bundle.assets);
  const sheets = useMemo(() => assets.filter(isEffectSheet), [assets]);
  const length = frames.reduce((sum, { durationMs }) => sum + durationMs, 0);

  const addFrame = () =>
    update("Add animation frame", (animation) => {
      const last = frames.at(-1);
      animation.frames.push(last ? structuredClone(last) : newAnimationFrame(sheets[0]?.id ?? ""));
    });
  const duplicateFrame = (index: number) =>
    update("Duplicate animation frame", (animation) => {
      if (frames.length < MOST_FRAMES) animation.frames.splice(index + 1, 0, structuredClone(frames[index]!));
    });

  return (
    <>
      <FormSection title="Playback">
        <div className="record-fields">
          <ChoiceField
            label="Anchor"
            help="Where it plays: over whoever was hit, over whoever swung, or pinned to the screen for a full-screen spell."
            value={anchor}
            choices={BATTLE_ANIMATION_ANCHORS.map((value) => [value, value] as const)}
            onChoose={(value) => update("Change animation anchor", { anchor: value })}
          />
          <Field label="Total length">
            <output>
              {length} ms across {counted(frames.length, "frame")}
            </output>
          </Field>
        </div>
      </FormSection>
      <FormSection
        title="Frames"
        note="Each frame names a sheet and a cell in it, and carries its own offset, scale, rotation and opacity. Several frames may come from one sheet — that is what composing an effect out of the library means."
      >
        {frames.map((frame, index) => (
          <AnimationFrameBlock
            key={index}
            frame={frame}
            position={index}
            sheets={sheets}
            isOnly={frames.length <= 1}
            faultOf={(field) => faults.get(`frames.${index}.${field}`)}
            onChange={(label, change) =>
              update(label, (animation) => Object.assign(animation.frames[index]!, change))
            }
            onDuplicate={() => duplicateFrame(index)}
            onRemove={() =>
              update("Remove animation frame", (animation) => animation.frames.splice(index, 1))
            }
          />
        ))}
        <div className="row">
          <AddButton disabled={frames.length >= MOST_FRAMES} onAdd={addFrame}>
            Add frame
          </AddButton>
        </div>
      </FormSection>
      <UsedBy id={entry.id} />
    </>
  );
}

function UsedBy({ id }: { id: string }) {
  const skills = useProject(({ database }) => database.skills);
  const users = skills.filter(({ battleAnimationId }) => battleAnimationId === id).map(({ name }) => name);
  return (
    <FormSection title="Used by">
      <p className="panel-note">
        {users.length === 0
          ? "No skill plays this animation yet. Set it on a skill under Skills ▸ Battle animation."
          : `Played by ${users.join(", ")}.`}
      </p>
    </FormSection>
  );
}
