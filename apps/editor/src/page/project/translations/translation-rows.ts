import type { Locale } from "@halvane/shared/model/bundle";
import { ENGINE_MESSAGES } from "@halvane/shared/text/engine-messages";
import type { GameTextEntry, GameTextKind } from "@halvane/shared/text/game-text";
import { textSearch } from "../../form/text-search";

/** A text to translate, from the game or from the engine's own interface. */
export interface TranslationRow {
  key: string;
  source: string;
  /** Where the text appears. */
  place: string;
  kind?: GameTextKind;
}

export interface RowFilter {
  kind: GameTextKind | "all";
  search: string;
  untranslatedOnly: boolean;
  /** The row being edited is always listed, whatever the filters are. */
  editedKey: string | null;
}

export type TranslationTable = Locale["game"];

export const gameRows = (entries: readonly GameTextEntry[]): TranslationRow[] =>
  entries.map(({ key, source, context, kind }) => ({ key, source, place: context, kind }));

export const INTERFACE_ROWS: readonly TranslationRow[] = ENGINE_MESSAGES.map(({ key, source }) => ({
  key,
  source,
  place: key,
}));

/** The stored translation, or an empty string. */
export function translationOf(table: TranslationTable, key: string): string {
  return Object.hasOwn(table, key) ? table[key]! : "";
}

const isTranslated = (table: TranslationTable, key: string) => translationOf(table, key).trim() !== "";

export function filterRows(
  rows: readonly TranslationRow[],
  table: TranslationTable,
  { kind, search, untranslatedOnly, editedKey }: RowFilter,
): TranslationRow[] {
  const isFound = textSearch(search.trim());
  return rows.filter(
    (row) =>
      row.key === editedKey ||
      ((kind === "all" || row.kind === undefined || row.kind === kind) &&
        !(untranslatedOnly && isTranslated(table, row.key)) &&
        (isFound(row.source) || isFound(row.place))),
  );
}

export const translatedInterfaceCount = (table: TranslationTable) =>
  INTERFACE_ROWS.filter(({ key }) => isTranslated(table, key)).length;

export const percentDone = (done: number, total: number) =>
  total === 0 ? 100 : Math.round((done / total) * 100);
