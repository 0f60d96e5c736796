export const ENGINE_NAME = "Halvane";
export const ENGINE_VERSION = "0.1.0";

/** The format version in every project file. */
export const PROJECT_SCHEMA_VERSION = 1;
/** Increase it when older builds can't read a new save, so that they don't overwrite it. */
export const SAVE_SCHEMA_VERSION = 1;

export const DEFAULT_SAMPLE_TITLE = "Tobble vs. Zombies";
export const SAMPLE_HERO_NAME = "Tobble";
