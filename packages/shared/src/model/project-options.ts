/*
 * Describes the choices made when a project is created, and supplies a complete set of defaults.
 * The display and gameplay fields are taken from the settings schemas, so their limits follow any
 * change made there. The defaults are frozen, with the nested resolution frozen separately because
 * Object.freeze is shallow; spread them into a new object to change a value.
 */
import { z } from "zod";
import { DisplaySettingsSchema, GameplaySettingsSchema } from "./manifest";

const PROJECT_TEMPLATES = [
  "blank",
  "starter-assets",
  "themed-starter-assets",
  "tobble-sample",
  "top-down",
  "separate-arena",
  "party",
  "small-adventure",
] as const;
export const ProjectTemplateSchema = z.enum(PROJECT_TEMPLATES);
export type ProjectTemplate = z.infer<typeof ProjectTemplateSchema>;

/**
 * Texts are trimmed before their length is checked, so a name of three spaces becomes empty and is
 * rejected, while the developer may be empty. Spreading `.shape` puts the picked fields directly
 * beside the others.
 */
export const ProjectCreationOptionsSchema = z.object({
  projectName: z.string().trim().min(1).max(120),
  gameTitle: z.string().trim().min(1).max(120),
  developer: z.string().trim().max(120),
  defaultLanguage: z.string().min(2).max(20),
  template: ProjectTemplateSchema,
  genrePackId: z.string().max(80).optional(),
  ...DisplaySettingsSchema.pick({
    resolution: true,
    pixelPerfect: true,
    integerScaling: true,
    scalingMode: true,
    fullscreenMode: true,
  }).shape,
  ...GameplaySettingsSchema.pick({
    movementMode: true,
    combatMode: true,
    partyMode: true,
    maxActiveParty: true,
    maxReserveParty: true,
  }).shape,
});
export type ProjectCreationOptions = z.infer<typeof ProjectCreationOptionsSchema>;

/** The project wizard's defaults. */
export const DEFAULT_PROJECT_OPTIONS: Readonly<ProjectCreationOptions> = Object.freeze({
  projectName: "My Action RPG",
  gameTitle: "My Action RPG",
  developer: "",
  defaultLanguage: "en",
  template: "starter-assets",
  resolution: Object.freeze({ width: 640, height: 360 }),
  pixelPerfect: true,
  integerScaling: true,
  scalingMode: "nearest",
  fullscreenMode: "windowed",
  movementMode: "eight-direction",
  combatMode: "on-map",
  partyMode: "single",
  maxActiveParty: 1,
  maxReserveParty: 3,
});
