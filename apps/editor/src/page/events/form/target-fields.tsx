import type { ActorTarget, MoveTarget } from "@halvane/shared/model/event-values";
import { ChoiceField } from "../../form/choice-field";
import { heroId } from "./actor-fields";
import { type CommandFormValues, CommandRecordField, type FormField, firstId } from "./form-field";

/** A target that may still lack its record. The record is kept while a different option is selected. */
interface OpenTarget {
  kind: string;
  actorId?: string;
  eventId?: string;
}

const targetOf = ({ target }: CommandFormValues) => target as OpenTarget;

const ACTOR_TARGETS = [
  ["leader", "The party leader"],
  ["party", "The whole party"],
  ["actor", "A specific actor"],
] as const;

/** The target of an actor command. Without a chosen actor, it switches to the party leader. */
export const ACTOR_TARGET_FIELD: FormField = {
  wide: true,
  View: ({ values, set, lists, context }) => (
    <div className="form-grid">
      <ChoiceField
        label="Applies to"
        value={targetOf(values).kind as ActorTarget["kind"]}
        choices={ACTOR_TARGETS}
        onChoose={(kind) =>
          set({ target: { kind, actorId: targetOf(values).actorId || heroId(lists, context) } })
        }
      />
      {targetOf(values).kind === "actor" && (
        <CommandRecordField
          label="Actor"
          value={targetOf(values).actorId}
          records={lists.actors}
          none="Choose…"
          onChoose={(actorId) => set({ target: { kind: actorId ? "actor" : "leader", actorId } })}
        />
      )}
    </div>
  ),
  finish(values) {
    const { kind, actorId } = targetOf(values);
    if (kind === "actor" && actorId) return { target: { kind, actorId } };
    return { target: { kind: kind === "party" ? "party" : "leader" } };
  },
};

const MOVE_TARGETS = [
  ["this-event", "This event"],
  ["player", "The player"],
  ["event", "A named event", "The event chosen above. It must be on the same map."],
] as const;

/** The target of a move command. The two fields update each other, so that they always agree. */
export const MOVE_TARGET_FIELDS: readonly FormField[] = [
  {
    wide: true,
    View({ values, set, lists }) {
      const { kind, eventId } = targetOf(values);
      return (
        <CommandRecordField
          label="Event"
          value={kind === "event" ? eventId : ""}
          records={lists.events}
          none="Choose…"
          onChoose={(chosen) => set({ target: { kind: chosen ? "event" : "this-event", eventId: chosen } })}
        />
      );
    },
  },
  {
    wide: true,
    View: ({ values, set, lists }) => (
      <ChoiceField
        label="Moves"
        help="Choose an event above only when targeting a specific one."
        value={targetOf(values).kind as MoveTarget["kind"]}
        choices={MOVE_TARGETS}
        onChoose={(kind) =>
          set({ target: { kind, eventId: targetOf(values).eventId || firstId(lists.events) } })
        }
      />
    ),
    finish(values) {
      const { kind, eventId } = targetOf(values);
      if (kind === "event" && eventId) return { target: { kind, eventId } };
      return { target: { kind: kind === "player" ? "player" : "this-event" } };
    },
  },
];
