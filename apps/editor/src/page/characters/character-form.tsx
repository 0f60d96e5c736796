import { actionsOf, hasCombat } from "@halvane/shared/content/character-collections/character-collections";
import { showableSkills } from "@halvane/shared/content/character-collections/character-skills";
import { ActorSchema } from "@halvane/shared/model/actors";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { VisualDirection } from "@halvane/shared/model/directions";
import { useRef, useState } from "react";
import { failureMessage } from "../../bridge/failure-message";
import { Button } from "../form/button";
import { ChoiceField } from "../form/choice-field";
import { keepInSight } from "../form/keep-in-sight";
import { RecordField } from "../form/record-field";
import { TextField } from "../form/text-field";
import { useEditorStore } from "../store/editor-store";
import { useScrollMemory } from "../view-state/scroll-memory";
import { useCharacterView } from "./character-view";
import { applyAppearance, createCharacter, editAnimation, type Wardrobe } from "./install-collection";

interface CharacterFormProps {
  wardrobe: Wardrobe;
  action: string | undefined;
  onAction: (action: string) => void;
  facing: VisualDirection;
  clip: AnimationClip | undefined;
  /** The result of the last action with the chosen collection. */
  outcome: Outcome | undefined;
  onOutcome: (outcome: Outcome | undefined) => void;
}

export interface Outcome {
  text: string;
  isFailure?: boolean;
}

export function CharacterForm(props: CharacterFormProps) {
  const { wardrobe, action, onAction, facing, clip, outcome, onOutcome } = props;
  const { collection } = wardrobe;
  const actors = useEditorStore((state) => state.openedProject!.bundle.database.actors);
  const skills = useEditorStore((state) => state.openedProject!.bundle.database.skills);
  const { name, actorId } = useCharacterView();
  const [isBusy, setIsBusy] = useState(false);

  const isFighter = hasCombat(collection);
  const actor = actors.find(({ id }) => id === actorId);
  const showable = showableSkills(collection.clips, skills);

  /** Runs an action and shows its result. Until the action has ended, the buttons are disabled. */
  const run = async (work: () => Promise<string | undefined>) => {
    setIsBusy(true);
    onOutcome(undefined);
    try {
      const text = await work();
      onOutcome(text ? { text } : undefined);
    } catch (failure) {
      onOutcome({ text: failureMessage(failure), isFailure: true });
    } finally {
      setIsBusy(false);
    }
  };

  const panel = useRef<HTMLDivElement>(null);
  useScrollMemory(panel, "character form");

  return (
    <div ref={panel} className="character-form side-panel stack">
      <ChoiceField
        label="Preview action"
        aria-label="Character preview action"
        value={action ?? ""}
        choices={actionsOf(collection).map((choice) => [choice, choice.replaceAll("-", " ")] as const)}
        onChoose={onAction}
      />
      {clip && clip.direction !== facing && (
        <p className="panel-note">
          {`This action uses its ${clip.direction} pose when moving ${facing}. The game still supports eight-direction movement.`}
        </p>
      )}
      <p className="panel-note">
        Each collection includes editable animation clips. Open the studio to change timing, collision boxes
        and release points.
      </p>
      {!isFighter && (
        <p className="notice notice-info">
          Movement collection: this character can explore. Author attack or casting clips in the animation
          editor before assigning combat skills.
        </p>
      )}
      <Button disabled={!clip || isBusy} onClick={() => clip && run(() => editAnimation(clip, wardrobe))}>
        Edit this animation
      </Button>
      <hr />
      <TextField
        label="New character name"
        maxLength={LONGEST_NAME}
        value={name}
        onChange={(name) => useCharacterView.setState({ name })}
      />
      <Button
        look="primary"
        data-once
        disabled={!name.trim() || name.trim().length > LONGEST_NAME || !collection.asset || isBusy}
        onClick={() => run(() => createCharacter(name.trim(), wardrobe))}
      >
        {isFighter ? "Add playable character" : "Add exploration character"}
      </Button>
      <RecordField
        label="Or change an existing character"
        aria-label="Apply appearance to actor"
        none="Choose actor"
        value={actor && actorId}
        records={actors}
        onChoose={(actorId) => useCharacterView.setState({ actorId })}
      />
      <Button
        disabled={!actor || !collection.asset || isBusy}
        onClick={() => run(() => applyAppearance(actorId, wardrobe))}
      >
        Apply appearance
      </Button>
      {/* Shown below the button, because above it the message would move another button under the pointer. */}
      {actor?.skillIds.some((id) => !showable.has(id)) && (
        <p className="notice notice-warning">
          Some of this actor’s skills have no matching pose in this collection. Review their Skills after
          changing appearance.
        </p>
      )}
      {/* Confirms the result. Otherwise, authors would press the button again and get two characters. */}
      {outcome && (
        <p
          ref={keepInSight}
          className={`notice ${outcome.isFailure ? "" : "notice-success"}`}
          role={outcome.isFailure ? "alert" : "status"}
        >
          {outcome.text}
        </p>
      )}
    </div>
  );
}

const LONGEST_NAME = ActorSchema.shape.name.maxLength!;
