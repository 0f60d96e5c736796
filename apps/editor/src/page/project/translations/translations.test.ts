import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { collectGameText } from "@halvane/shared/text/game-text";
import { beforeEach, expect, it } from "vitest";
import { useEditorStore } from "../../store/editor-store";
import { addLocale, removeLocale, translate } from "./edit-locales";
import { filterRows, gameRows, INTERFACE_ROWS, percentDone, type RowFilter } from "./translation-rows";

const store = useEditorStore.getState;
const locales = () => store().openedProject!.bundle.locales;
const EVERYTHING: RowFilter = { kind: "all", search: "", untranslatedOnly: false, editedKey: null };

beforeEach(() => {
  const bundle = createSmallProject();
  bundle.locales = {};
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
});

it("adds only languages with new, valid tags, and explains why it refuses others", () => {
  expect(addLocale("fr", "")).toBe(true);
  expect(locales()).toEqual({ fr: { name: "fr", game: {}, ui: {} } });
  expect(addLocale("constructor", "Odd")).toBe(true);
  for (const tag of ["f", "fr", "en", "__proto__"]) expect(addLocale(tag, ""), tag).toBe(false);
  expect(
    store()
      .output.slice(-4)
      .map(({ message }) => message),
  ).toEqual([
    'A language tag is at least two characters, like "fr" or "pt-BR".',
    "This project already has fr.",
    "English is the project's own language. Add another one.",
    "__proto__ can't be a language tag. Choose another.",
  ]);
  removeLocale("fr");
  expect(Object.keys(locales())).toEqual(["constructor"]);
});

it("stores typed translations, deletes blank ones, and undoes a row in one step", () => {
  addLocale("fr", "Français");
  for (const text of ["B", " Bon", " Bonjour "]) translate("fr", "game", "text:Hello", text);
  expect(locales().fr!.game).toEqual({ "text:Hello": " Bonjour " });
  translate("fr", "ui", "menu.save", "Sauver");
  store().undo();
  store().undo();
  expect(locales().fr).toEqual({ name: "Français", game: {}, ui: {} });
  store().redo();
  translate("fr", "game", "text:Hello", "  ");
  expect(locales().fr!.game).toEqual({});
});

it("filters rows by kind, English text and missing translations", () => {
  const rows = gameRows(collectGameText(createSmallProject()));
  const [first] = rows;
  const found = (filter: Partial<RowFilter>, table = {}) =>
    filterRows(rows, table, { ...EVERYTHING, ...filter });
  expect(found({})).toEqual(rows);
  expect(found({ kind: "choice" }).every((row) => row.kind === "choice")).toBe(true);
  expect(found({ search: ` ${first!.source.toUpperCase()} ` })).toContain(first);
  const done = { [first!.key]: "Fait" };
  expect(found({ untranslatedOnly: true }, done)).not.toContain(first);
  expect(found({ untranslatedOnly: true, editedKey: first!.key }, done)).toContain(first);
  expect(filterRows(INTERFACE_ROWS, {}, { ...EVERYTHING, kind: "choice" })).toHaveLength(
    INTERFACE_ROWS.length,
  );
});

it.each([
  [0, 0, 100],
  [1, 8, 13],
  [2, 3, 67],
])("shows %d of %d as %d %%", (done, total, percent) => expect(percentDone(done, total)).toBe(percent));
