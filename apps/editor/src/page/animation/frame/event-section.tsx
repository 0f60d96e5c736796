import { addProjectileRelease, type CellSize } from "@halvane/shared/animation/frame-authoring";
import type { AnimationFrame } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { AnimationFrameEvent } from "@halvane/shared/model/frame-events";
import type { ReactNode } from "react";
import { Button } from "../../form/button";
import { Checkbox } from "../../form/controls";
import { RecordField } from "../../form/record-field";
import { useEditorStore } from "../../store/editor-store";
import { type EditedFrame, editFrame } from "./edit-frame";
import { SmallNumber } from "./small-number";

type EventType = AnimationFrameEvent["type"];
type EventOf<Type extends EventType> = Extract<AnimationFrameEvent, { type: Type }>;

export function EventSection({ edited, cell }: { edited: EditedFrame; cell: CellSize }) {
  const assets = useEditorStore(({ openedProject }) => openedProject!.bundle.assets);
  const projectiles = assets.filter(({ metadata }) => metadata.role === "projectile");
  const sounds = assets.filter(({ type }) => type === "audio");
  const frame = edited.clip.frames[edited.position]!;
  const add = (label: string, event: AnimationFrameEvent) =>
    editFrame(edited, label, ({ events }) => void events.push(event));
  return (
    <section className="stack">
      <h4>Frame events</h4>
      <p className="panel-note">
        Events fire when playback enters this frame. Put a projectile release on the contact pose.
      </p>
      {frame.events.map((event, index) => (
        <div key={index} className="card frame-card">
          <div className="card-heading">
            {event.type} · {index + 1}
          </div>
          <EventFields
            event={event}
            index={index}
            edited={edited}
            frame={frame}
            projectiles={projectiles}
            sounds={sounds}
          />
          <Button
            small
            look="quiet"
            data-once
            onClick={() =>
              editFrame(edited, "Remove frame event", ({ events }) => void events.splice(index, 1))
            }
          >
            Remove {event.type}
          </Button>
        </div>
      ))}
      <div className="button-row">
        <Button
          small
          data-once
          disabled={projectiles.length === 0}
          onClick={() =>
            editFrame(edited, "Add projectile release", (stored) =>
              addProjectileRelease(stored, projectiles[0]!.id, cell),
            )
          }
        >
          Add projectile release
        </Button>
        <Button
          small
          data-once
          disabled={sounds.length === 0}
          onClick={() => add("Add frame sound", { type: "sound", assetId: sounds[0]!.id, volume: 0.7 })}
        >
          Add sound
        </Button>
        <Button small data-once onClick={() => add("Add frame movement", { type: "movement", x: 0, y: 0 })}>
          Add movement
        </Button>
        <Button
          small
          data-once
          onClick={() => add("Add invulnerability marker", { type: "invulnerability", enabled: true })}
        >
          Add invulnerability
        </Button>
      </div>
    </section>
  );
}

interface EventFieldsProps {
  event: AnimationFrameEvent;
  index: number;
  edited: EditedFrame;
  frame: AnimationFrame;
  projectiles: readonly Asset[];
  sounds: readonly Asset[];
}

function EventFields({ event, index, edited, frame, projectiles, sounds }: EventFieldsProps): ReactNode {
  const name = `Event ${index + 1}`;
  function edit<Type extends EventType>(_of: EventOf<Type>, label: string, values: Partial<EventOf<Type>>) {
    editFrame(edited, label, ({ events }) => {
      const stored = events[index];
      if (stored?.type === event.type) Object.assign(stored, values);
    });
  }
  switch (event.type) {
    case "projectile":
      return (
        <>
          <RecordField
            label="Projectile image"
            help="The game uses the skill's image."
            aria-label={`${name} projectile`}
            value={event.assetId}
            records={projectiles}
            onChoose={(assetId) => edit(event, "Change projectile image", { assetId })}
          />
          <RecordField
            label="Release from"
            aria-label={`${name} attachment`}
            value={event.attachmentId}
            records={frame.attachments.map(({ id }) => ({ id, name: id }))}
            onChoose={(attachmentId) => edit(event, "Change projectile origin", { attachmentId })}
          />
          <div className="frame-card-fields">
            <SmallNumber
              name={name}
              label="speed"
              min={1}
              value={event.speed}
              onChange={(speed) => edit(event, "Change projectile speed", { speed })}
            />
            <SmallNumber
              name={name}
              label="lifetime"
              min={1}
              whole
              value={event.lifetimeMs}
              onChange={(lifetimeMs) => edit(event, "Change projectile lifetime", { lifetimeMs })}
            />
          </div>
        </>
      );
    case "sound":
      return (
        <>
          <RecordField
            label="Sound"
            aria-label={`${name} sound`}
            value={event.assetId}
            records={sounds}
            onChoose={(assetId) => edit(event, "Change frame sound", { assetId })}
          />
          <SmallNumber
            name={name}
            label="volume"
            min={0}
            max={1}
            value={event.volume}
            onChange={(volume) => edit(event, "Change frame volume", { volume })}
          />
        </>
      );
    case "movement":
      return (
        <div className="frame-card-fields">
          <SmallNumber
            name={name}
            label="X"
            value={event.x}
            onChange={(x) => edit(event, "Change root movement", { x })}
          />
          <SmallNumber
            name={name}
            label="Y"
            value={event.y}
            onChange={(y) => edit(event, "Change root movement", { y })}
          />
        </div>
      );
    case "invulnerability":
      return (
        <Checkbox
          label="Invulnerable"
          checked={event.enabled}
          onChange={(enabled) => edit(event, "Change invulnerability", { enabled })}
        />
      );
    case "particle":
      return (
        <p>
          {event.count} particles at {event.attachmentId}
        </p>
      );
    case "camera-shake":
      return <p>{event.durationMs} ms shake</p>;
    case "footstep":
      return <p>Footstep marker</p>;
  }
}
