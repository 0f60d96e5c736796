import { isolateBidi } from "./isolate-bidi";

/** Templates by message key, in one language. */
type Catalogue = Readonly<Record<string, string>>;
/** Catalogues by locale code, such as "fr" or "pt-BR". */
export type Catalogues = Readonly<Record<string, Catalogue>>;
type MessageValues = Readonly<Record<string, string | number | boolean>>;
export type Translate = (key: string, source: string, values?: MessageValues) => string;

const PLACEHOLDER = /\{([A-Za-z0-9_]+)\}/g;

export function formatMessage(template: string, values?: MessageValues): string {
  if (!values) return template;
  return template.replace(PLACEHOLDER, (placeholder, name: string) =>
    Object.hasOwn(values, name) ? isolateBidi(String(values[name])) : placeholder,
  );
}

export function baseLanguage(locale: string): string {
  return locale.split("-", 1)[0]!;
}

function templateIn(catalogues: Catalogues, locale: string, key: string): string | undefined {
  if (!Object.hasOwn(catalogues, locale)) return undefined;
  const catalogue = catalogues[locale]!;
  return Object.hasOwn(catalogue, key) ? catalogue[key] : undefined;
}

/**
 * Returns the text in the locale, or else in its base language, or else the English source. An empty translation
 * counts as a translation.
 */
export function resolveMessage(
  catalogues: Catalogues,
  locale: string,
  key: string,
  source: string,
  values?: MessageValues,
): string {
  const template =
    templateIn(catalogues, locale, key) ?? templateIn(catalogues, baseLanguage(locale), key) ?? source;
  return formatMessage(template, values);
}

export function createTranslate(catalogues: Catalogues, locale: string): Translate {
  return (key, source, values) => resolveMessage(catalogues, locale, key, source, values);
}
