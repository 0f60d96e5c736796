import { AddButton } from "../../form/add-button";
import { Button } from "../../form/button";
import { CommandRecordField, type FormField, firstId } from "./form-field";
import { lookalike } from "./lookalike";

const ROSTER_LIMIT = 50;

export const FIRST_ENEMY_FIELD: FormField = {
  begin: (_, { enemies, images }, { home }) => ({
    enemyIds: [lookalike(enemies, images, home) ?? firstId(enemies)],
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

/** All other enemies of the battle. */
export const ROSTER_FIELD: FormField = {
  wide: true,
  View({ values, set, lists }) {
    const roster = values.enemyIds as string[];
    const addEnemy = () => set({ enemyIds: [...roster, roster[0] || firstId(lists.enemies)] });
    return (
      <fieldset className="card encounter-roster">
        <legend>Encounter roster · {roster.length} enemies</legend>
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
        <AddButton disabled={lists.enemies.length === 0 || roster.length >= ROSTER_LIMIT} onAdd={addEnemy}>
          Add enemy
        </AddButton>
      </fieldset>
    );
  },
};
