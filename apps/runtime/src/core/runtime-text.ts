import { SOURCE_LOCALE } from "@halvane/shared/model/bundle";
import { type Catalogues, createTranslate, type Translate } from "@halvane/shared/text/translation";

const CATALOGUES: Catalogues = {};

/** Every text that the player reads passes through here, with its key and its English wording. */
export const t: Translate = createTranslate(CATALOGUES, SOURCE_LOCALE);
