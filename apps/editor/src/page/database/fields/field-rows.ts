import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import type { z } from "zod";
import type { Choices } from "../../form/choice-field";
import type { NumberBounds } from "../../form/field-values";
import { boundsAt } from "../../form/schema-bounds";

interface Common {
  /** The name of the record's field. */
  key: string;
  label: string;
  /** The name of the undo step. */
  edit: string;
  help?: string;
}

interface NumberGuide {
  /** Set when another value of the record limits this one. */
  max?: number;
  step?: number;
  help?: string;
}

export type FieldRow = Common &
  (
    | { kind: "text" | "color" | "flag" | "animationSet" | "sprite" }
    | ({ kind: "number" } & NumberBounds & NumberGuide)
    | { kind: "choice"; choices: Choices }
    | { kind: "asset"; offers: (asset: Asset) => boolean }
  );

/** The names of the record's fields whose values have this type. */
type KeysOf<Entry, Value> = {
  [Key in keyof Entry & string]-?: NonNullable<Entry[Key]> extends Value ? Key : never;
}[keyof Entry & string];

/**
 * Returns functions that describe the fields of a record's form, each with its label and the name of its undo step.
 */
export function fieldsOf<Entry extends object>(schema: z.ZodType<Entry>) {
  type Texts = KeysOf<Entry, string>;
  const plain =
    <Key extends string>(kind: "text" | "color" | "flag") =>
    (key: Key, label: string, edit: string, help?: string): FieldRow => ({ kind, key, label, edit, help });
  return {
    text: plain<Texts>("text"),
    number: (key: KeysOf<Entry, number>, label: string, edit: string, guide: NumberGuide = {}): FieldRow => ({
      kind: "number",
      key,
      label,
      edit,
      ...boundsAt(schema, key),
      ...guide,
    }),
    flag: plain<KeysOf<Entry, boolean>>("flag"),
    color: plain<Texts>("color"),
    choice: <Key extends Texts>(
      key: Key,
      label: string,
      edit: string,
      choices: Choices<NonNullable<Entry[Key]> & string>,
    ): FieldRow => ({ kind: "choice", key, label, edit, choices }),
    /** The character's picture. Changing the picture also changes the animation set, and vice versa. */
    sprite: (label: string, edit: string): FieldRow => ({
      kind: "sprite",
      key: "spriteAssetId",
      label,
      edit,
    }),
    animationSet: (edit: string): FieldRow => ({
      kind: "animationSet",
      key: "animationSetId",
      label: "Animation set",
      edit,
      help: "Choose the character animation collection. Preview and edit its actions in Sprite & Animation Studio.",
    }),
    /** An optional picture or sound with the given role. */
    asset: (
      key: Texts,
      label: string,
      edit: string,
      offered: AssetRole | ((asset: Asset) => boolean),
      help?: string,
    ): FieldRow => ({
      kind: "asset",
      key,
      label,
      edit,
      help,
      offers: typeof offered === "string" ? ({ metadata }) => metadata.role === offered : offered,
    }),
  };
}
