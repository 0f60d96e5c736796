import { SOURCE_LOCALE } from "@halvane/shared/model/bundle";
import { type Catalogues, createTranslate, type Translate } from "@halvane/shared/text/translation";

const CATALOGUES: Catalogues = {};

/** Translates a text for the player. Every such text is a call of `t` with its key and its English text. */
export const t: Translate = createTranslate(CATALOGUES, SOURCE_LOCALE);
