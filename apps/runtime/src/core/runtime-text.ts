import { SOURCE_LOCALE } from "@halvane/shared/model/bundle";
import { type Catalogues, createTranslate, type Translate } from "@halvane/shared/text/translation";

const CATALOGUES: Catalogues = {};

/**
 * Translates a text for the player. Every text in the game's interface must go through `t`, with its key and the
 * English text.
 */
export const t: Translate = createTranslate(CATALOGUES, SOURCE_LOCALE);
