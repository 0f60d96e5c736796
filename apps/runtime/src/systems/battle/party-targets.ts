/*
 * Keeps one list of the party members that enemies can aim at, and answers each enemy's questions
 * from it. update() must run first in a frame, because the other methods read the positions and
 * life signs it copied. The target objects are reused, so results hold only until the next update.
 */
import type { TargetCandidate } from "@halvane/shared/combat/targeting";
import { ownValue } from "@halvane/shared/model/own-value";
import { type EnemyVisual, type EntitySprite, type GameWorld, presentFollowers } from "../../core/game-world";
import type { RuntimeState } from "../../core/runtime-state";

/** A party member in the battle; `id` is the actor's id. */
export interface PartyTarget extends TargetCandidate {
  sprite: EntitySprite;
}

/** The party members that enemies can target: first the controlled one, then the followers. */
export class PartyTargets {
  readonly #world: GameWorld;
  readonly #state: RuntimeState;
  /** Reused every frame. */
  readonly #targets: PartyTarget[] = [];

  constructor(world: GameWorld, state: RuntimeState) {
    this.#world = world;
    this.#state = state;
  }

  update(): this {
    const { player, combat, controlledActorId } = this.#world;
    let count = 0;
    // The controlled member's HP comes from the first combatant, the followers' from the state.
    // Outside combat, the controlled member counts as not alive.
    if (player) this.#set(count++, controlledActorId, player, (combat?.combatants[0]?.hp ?? 0) > 0, true);
    for (const { actorId, object } of presentFollowers(this.#world)) {
      if (!object.active) continue;
      this.#set(count++, actorId, object, (ownValue(this.#state.actorHp, actorId) ?? 0) > 0, false);
    }
    // Cuts off entries left from a larger party: after three targets and then two, the third must
    // go.
    this.#targets.length = count;
    return this;
  }

  /** Returns the targets with their threat for this enemy. */
  seenBy({ threat }: EnemyVisual): readonly PartyTarget[] {
    // The threat is written into the shared objects, so use the result for one enemy before asking
    // for the next.
    for (const target of this.#targets) target.threat = threat?.get(target.id) ?? 0;
    return this.#targets;
  }

  of({ targetActorId }: EnemyVisual): PartyTarget | undefined {
    // An enemy without a valid target gets the first entry, which is the controlled member if
    // there is a player sprite. Undefined means that the list is empty.
    return this.#targets.find(({ id }) => id === targetActorId) ?? this.#targets[0];
  }

  distanceFrom(enemy: EnemyVisual): number {
    const target = this.of(enemy);
    // Without targets, the distance is huge instead of 0, so range checks fail.
    if (!target) return Number.MAX_SAFE_INTEGER;
    return Math.hypot(target.x - enemy.object.x, target.y - enemy.object.y);
  }

  #set(index: number, id: string, sprite: EntitySprite, alive: boolean, controlled: boolean): void {
    const { x, y } = sprite;
    const target = this.#targets[index];
    // Overwrites the entry in place to avoid new objects each frame. Its old threat stays until
    // seenBy() sets it.
    if (target) Object.assign(target, { id, sprite, alive, controlled, x, y });
    else this.#targets.push({ id, sprite, alive, controlled, x, y });
  }
}
