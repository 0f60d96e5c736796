import { isAnimated } from "@halvane/shared/combat/action-skills";
import { type Item, ItemSchema } from "@halvane/shared/model/items";
import { TextField } from "../../form/text-field";
import { CheckList, toggled } from "../fields/check-list";
import { fieldsOf } from "../fields/field-rows";
import { FormSection } from "../fields/form-section";
import { RecordFields } from "../fields/record-fields";
import { type RecordForm, useProject } from "../fields/record-form";

const { asset } = fieldsOf(ItemSchema);

const SIGNS = [
  asset("useEffectAssetId", "Use effect", "Change item use effect", "effect"),
  asset("useSoundAssetId", "Use sound", "Change item use sound", ({ type }) => type === "audio"),
];

const STATUS_LISTS = [
  ["statusEffectIds", "Inflicts"],
  ["curesStatusEffectIds", "Cures"],
] as const;

/** The picture, sound, animation and status effects of using the item. */
export function ItemUseFields(form: RecordForm<Item>) {
  const { entry, update, faults } = form;
  const { useAnimationAction: action } = entry;
  const statuses = useProject(({ database }) => database.statusEffects);
  const isShown = useProject(
    ({ animations, database }) =>
      !action || database.actors.some((actor) => isAnimated(actor, action, animations)),
  );
  return (
    <FormSection title="When used">
      <RecordFields rows={SIGNS} {...form}>
        <TextField
          label="Use animation"
          help="Clip action the user plays, e.g. 'interact'. Leave empty for none."
          placeholder="interact"
          error={faults.get("useAnimationAction") ?? (!isShown && "No character has this animation.")}
          value={action ?? ""}
          onChange={(typed) =>
            update("Change item use animation", { useAnimationAction: typed.trim() || undefined })
          }
        />
      </RecordFields>
      {statuses.length > 0 && (
        <div className="record-fields">
          {STATUS_LISTS.map(([key, title]) => (
            <fieldset key={key}>
              <legend>{title}</legend>
              <CheckList
                records={statuses}
                checked={entry[key]}
                onToggle={(id, isChecked) =>
                  update("Change item status effects", (item) => {
                    item[key] = toggled(item[key], id, isChecked);
                  })
                }
              />
              {faults.has(key) && <small className="field-error">Choose at most 16.</small>}
            </fieldset>
          ))}
        </div>
      )}
      {entry.statusEffectIds.length > 0 && (
        <p className="panel-note">Inflicts status effects on the user, not on enemies.</p>
      )}
    </FormSection>
  );
}
