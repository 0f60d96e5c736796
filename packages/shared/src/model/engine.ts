export const ENGINE_NAME = "Halvane";
export const ENGINE_VERSION = "0.1.0";

/** Format version written into every project file. */
export const PROJECT_SCHEMA_VERSION = 1;
/** Rises whenever earlier builds can't read a new save: they leave it alone then. */
export const SAVE_SCHEMA_VERSION = 1;

export const DEFAULT_SAMPLE_TITLE = "Tobble vs. Zombies";
export const SAMPLE_HERO_NAME = "Tobble";
