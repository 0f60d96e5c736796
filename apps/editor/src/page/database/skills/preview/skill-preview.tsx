import { ENGINE_DIRECTIONS_8, type VisualDirection } from "@halvane/shared/model/directions";
import type { Skill } from "@halvane/shared/model/skills";
import { useMemo, useRef, useState } from "react";
import { Button } from "../../../form/button";
import { Checkbox, Select } from "../../../form/controls";
import { useProject } from "../../fields/record-form";
import { performer, previewClip } from "./preview-clip";
import { PreviewStage } from "./preview-stage";

/** Plays the skill repeatedly as the game would, with a character that has it. */
export function SkillPreview({ skill: edited }: { skill: Skill }) {
  const skill = useShownSkill(edited);
  const actors = useProject(({ database }) => database.actors);
  const enemies = useProject(({ database }) => database.enemies);
  const clips = useProject(({ animations }) => animations);
  const [chosenId, setChosenId] = useState<string>();
  const [facing, setFacing] = useState<VisualDirection>("east");
  const [isPlaying, setPlaying] = useState(true);
  const [showBoxes, setShowBoxes] = useState(true);
  const [showFullReach, setShowFullReach] = useState(false);

  const characters = useMemo(
    () => [...actors, ...enemies].filter(({ spriteAssetId }) => spriteAssetId),
    [actors, enemies],
  );
  const character = performer(characters, skill.id, chosenId);
  const clip = useMemo(() => previewClip(clips, character, skill, facing), [clips, character, skill, facing]);

  return (
    <aside className="skill-preview card" aria-label="Action preview">
      <header className="row">
        <strong>Action preview</strong>
        <span className="spacer" />
        <Checkbox label="Hitboxes" checked={showBoxes} onChange={setShowBoxes} />
        <Checkbox label="Full reach" checked={showFullReach} onChange={setShowFullReach} />
      </header>
      <div className="row">
        <Select
          aria-label="Preview character"
          value={character?.id}
          onChange={({ target }) => setChosenId(target.value)}
        >
          {characters.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </Select>
        <Select
          aria-label="Preview direction"
          value={facing}
          onChange={({ target }) => setFacing(target.value as VisualDirection)}
        >
          {ENGINE_DIRECTIONS_8.map((direction) => (
            <option key={direction}>{direction}</option>
          ))}
        </Select>
        <Button
          aria-label={`${isPlaying ? "Pause" : "Play"} action preview`}
          onClick={() => setPlaying(!isPlaying)}
        >
          {isPlaying ? "Pause" : "Play"}
        </Button>
      </div>
      {clip ? (
        <PreviewStage
          label={`${character?.name} ${edited.name} preview`}
          clip={clip}
          skill={skill}
          facing={facing}
          isPlaying={isPlaying}
          onScrub={() => setPlaying(false)}
          showBoxes={showBoxes}
          showFullReach={showFullReach}
        />
      ) : (
        <p className="panel-note">
          This character needs a compatible {skill.projectileAssetId ? "ranged" : "melee"} animation. Assign
          an animation collection under Actors.
        </p>
      )}
      <p className="panel-note">
        Scrub to inspect each pose and contact box. Use Playtest to check damage, walls and enemy reactions.
      </p>
    </aside>
  );
}

const UNSEEN_FIELDS: ReadonlySet<string> = new Set<keyof Skill>(["name", "description", "notes", "tags"]);

/**
 * Returns the same object until a field changes that affects the preview, so that the preview is only recomputed when
 * needed.
 */
function useShownSkill(skill: Skill): Skill {
  const shown = useRef(skill);
  const fields = Object.keys({ ...shown.current, ...skill }) as (keyof Skill)[];
  const looksTheSame = fields.every(
    (field) => UNSEEN_FIELDS.has(field) || skill[field] === shown.current[field],
  );
  if (!looksTheSame) shown.current = skill;
  return shown.current;
}
