import { type Locale, SOURCE_LOCALE } from "@halvane/shared/model/bundle";
import { tooLong } from "../../form/too-long";
import { useEditorStore } from "../../store/editor-store";

export const LONGEST_TAG = 20;
export const LONGEST_LANGUAGE_NAME = 80;

const store = useEditorStore.getState;

/** Adds an empty language. If its tag or name is invalid, returns false and writes the reason to the output. */
export function addLocale(tag: string, name: string): boolean {
  const refusal = refusalOf(tag) ?? tooLong(name, LONGEST_LANGUAGE_NAME);
  if (refusal) {
    store().addOutput("error", refusal);
    return false;
  }
  store().mutateBundle(`Add language ${tag}`, ({ locales }) => {
    locales[tag] = { name: name || tag, game: {}, ui: {} };
  });
  return true;
}

function refusalOf(tag: string): string | undefined {
  if (tag.length < 2) return 'A language tag is at least two characters, like "fr" or "pt-BR".';
  if (tag.length > LONGEST_TAG) return tooLong(tag, LONGEST_TAG);
  if (tag === SOURCE_LOCALE) return "English is the project's own language. Add another one.";
  // JavaScript objects can't store a value under this key.
  if (tag === "__proto__") return "__proto__ can't be a language tag. Choose another.";
  if (Object.hasOwn(store().openedProject!.bundle.locales, tag)) return `This project already has ${tag}.`;
}

export function removeLocale(tag: string): void {
  store().mutateBundle(`Remove language ${tag}`, ({ locales }) => {
    delete locales[tag];
  });
}

/** Sets a translation; a blank text removes it. Typing in one row of one language is one undo step. */
export function translate(tag: string, table: keyof Omit<Locale, "name">, key: string, text: string): void {
  const [label, group] =
    table === "game"
      ? [`Translate into ${tag}`, "translate"]
      : [`Translate the interface into ${tag}`, "translate-ui"];
  store().mutateBundle(
    label,
    ({ locales }) => {
      const translations = locales[tag]?.[table];
      if (!translations) return;
      if (text.trim() === "") delete translations[key];
      else translations[key] = text;
    },
    `${group}:${tag}:${key}`,
  );
}
