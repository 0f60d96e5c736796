import { figureOf } from "@halvane/shared/events/event-figure";
import type { Asset } from "@halvane/shared/model/assets";
import type { Enemy } from "@halvane/shared/model/enemies";
import { Button } from "../../form/button";
import { type CommandContext, CommandRecordField, type FormField, firstId } from "./form-field";

const ROSTER_LIMIT = 50;

/** The first member of a battle. */
export const FIRST_ENEMY_FIELD: FormField = {
  begin: (_, { enemies, images }, { home }) => ({
    enemyIds: [(home && lookalike(enemies, images, home)) ?? firstId(enemies)],
  }),
  View({ values, set, lists }) {
    const [first, ...others] = values.enemyIds as string[];
    return (
      <CommandRecordField
        label="Enemy"
        value={first}
        records={lists.enemies}
        none="Choose…"
        onChoose={(id) => set({ enemyIds: [id, ...others] })}
      />
    );
  },
  finish: ({ enemyIds }) => ((enemyIds as string[])[0] ? {} : undefined),
};

/** The enemy who looks like the event that starts the battle. */
function lookalike(
  enemies: readonly Enemy[],
  images: readonly Asset[],
  { event, page }: NonNullable<CommandContext["home"]>,
): string | undefined {
  const looks = figureOf(event, page, (assetId) => images.some(({ id }) => id === assetId));
  const alike = (key: keyof typeof looks) => enemies.find((enemy) => looks[key] && enemy[key] === looks[key]);
  // The same creature can have a sheet for each thing that it does.
  return (alike("spriteAssetId") ?? alike("animationSetId"))?.id;
}

/** Everybody else in it. */
export const ROSTER_FIELD: FormField = {
  wide: true,
  View({ values, set, lists }) {
    const roster = values.enemyIds as string[];
    const addEnemy = () => set({ enemyIds: [...roster, roster[0] || firstId(lists.enemies)] });
    return (
      <fieldset className="card encounter-roster">
        <legend>
          Encounter roster · {roster.length} {roster.length === 1 ? "enemy" : "enemies"}
        </legend>
        <p className="panel-note">
          The Enemy field selects the first member. Add more below; repeated enemies are allowed.
        </p>
        {roster.slice(1).map((enemyId, index) => {
          const member = index + 2;
          return (
            <div key={member} className="row encounter-member">
              <CommandRecordField
                label={`Enemy ${member}`}
                value={enemyId}
                records={lists.enemies}
                onChoose={(id) => set({ enemyIds: roster.with(index + 1, id) })}
              />
              <Button
                small
                data-once
                aria-label={`Remove enemy ${member}`}
                onClick={() => set({ enemyIds: roster.toSpliced(index + 1, 1) })}
              >
                Remove
              </Button>
            </div>
          );
        })}
        <Button
          small
          disabled={lists.enemies.length === 0 || roster.length >= ROSTER_LIMIT}
          onClick={addEnemy}
        >
          Add enemy
        </Button>
      </fieldset>
    );
  },
};
