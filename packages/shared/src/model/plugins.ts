/*
 * Defines what a plugin may declare, how an installed plugin is stored, and which records it
 * contributes. Raw data passes through the schemas, which enforce limits and fill in defaults, and
 * the inferred types describe the result. The functions at the end work on such parsed data: they
 * derive the permissions from the bound hooks through one table, and compare lists of ids in both
 * directions. They only report differences, so acting on them is up to the caller.
 */
import { z } from "zod";
import { CommonEventSchema } from "./common-events";
import { IdentifierSchema, VersionSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";
import { SwitchDefinitionSchema } from "./switches";
import { VariableDefinitionSchema } from "./variables";

/**
 * A manifest accepts at most 5 permissions, which is the length of this list. Adding one here
 * means raising that limit too, or a plugin can't request them all.
 */
export const PLUGIN_PERMISSIONS = ["events", "combat", "maps", "ui", "saves"] as const;
export const PluginPermissionSchema = z.enum(PLUGIN_PERMISSIONS);
type PluginPermission = z.infer<typeof PluginPermissionSchema>;

/** The hooks that plugins can bind, with the permission that each one needs. */
export const PLUGIN_HOOKS = {
  "game-start": "events",
  "map-enter": "maps",
  "battle-start": "combat",
  "battle-end": "combat",
  "menu-open": "ui",
  "save-loaded": "saves",
} as const satisfies Record<string, PluginPermission>;
export type PluginHookName = keyof typeof PLUGIN_HOOKS;
/**
 * Object.keys is typed as string[], so the cast restores the literal names that the enum below and
 * its inferred type rely on. A hook added to the table becomes valid in manifests without another
 * change.
 */
export const PLUGIN_HOOK_NAMES = Object.keys(PLUGIN_HOOKS) as PluginHookName[];
export const PluginHookNameSchema = z.enum(PLUGIN_HOOK_NAMES);

/** Both bounds are inclusive. */
export const PluginEngineRangeSchema = z.object({
  minimumVersion: VersionSchema,
  maximumVersion: VersionSchema.optional(),
});

/**
 * Spread into each kind of configuration field, so the limits and the empty default description
 * stay the same for all four.
 */
const fieldTexts = {
  key: z.string().min(1).max(60),
  label: z.string().min(1).max(120),
  description: z.string().max(300).default(""),
};
/**
 * Shared by the default values of text and choice fields and by the stored values, so a default
 * that passes here also fits as a stored value.
 */
const ConfigurationTextSchema = z.string().max(200);

/**
 * The `type` selects the one variant that is checked, so issues concern that variant only. A
 * boolean field names a switch, while the other three name a variable.
 */
export const PluginConfigurationFieldSchema = z.discriminatedUnion("type", [
  z.object({
    type: z.literal("boolean"),
    ...fieldTexts,
    switchId: IdentifierSchema,
    defaultValue: z.boolean(),
  }),
  z.object({
    type: z.literal("number"),
    ...fieldTexts,
    variableId: IdentifierSchema,
    defaultValue: z.number(),
    minimum: z.number().optional(),
    maximum: z.number().optional(),
  }),
  z.object({
    type: z.literal("text"),
    ...fieldTexts,
    variableId: IdentifierSchema,
    defaultValue: ConfigurationTextSchema,
  }),
  z.object({
    type: z.literal("choice"),
    ...fieldTexts,
    variableId: IdentifierSchema,
    defaultValue: ConfigurationTextSchema,
    choices: z
      .array(z.object({ value: z.string().min(1).max(200), label: z.string().min(1).max(120) }))
      .min(1)
      .max(40),
  }),
]);
export type PluginConfigurationField = z.infer<typeof PluginConfigurationFieldSchema>;

export const PluginHookBindingSchema = z.object({
  hook: PluginHookNameSchema,
  commonEventId: IdentifierSchema,
});

const contributedIds = z.array(IdentifierSchema).max(200).default([]);

/**
 * In the id, each dot starts a new segment, and dashes may only stand between letters or digits:
 * "a.b-c.9" passes and "a.-b" fails. `contributes` uses prefault because its {} is parsed like
 * input, which lets the three inner lists get their own defaults. A plain default would be
 * returned without parsing and leave them out.
 */
export const PluginManifestSchema = z.object({
  id: z
    .string()
    .min(3)
    .max(80)
    .regex(
      /^[a-z0-9]+(-+[a-z0-9]+)*(\.[a-z0-9]+(-+[a-z0-9]+)*)*$/,
      "Expected a lower-case id like studio.day-night-extras.",
    ),
  name: RecordNameSchema,
  version: VersionSchema,
  author: z.string().max(120).default(""),
  description: z.string().max(600).default(""),
  engine: PluginEngineRangeSchema,
  permissions: z.array(PluginPermissionSchema).max(5),
  configuration: z.array(PluginConfigurationFieldSchema).max(40).default([]),
  hooks: z.array(PluginHookBindingSchema).max(40).default([]),
  contributes: z
    .object({ commonEventIds: contributedIds, switchIds: contributedIds, variableIds: contributedIds })
    .prefault({}),
});
export type PluginManifest = z.infer<typeof PluginManifestSchema>;

export const PluginConfigurationValueSchema = z.union([z.boolean(), z.number(), ConfigurationTextSchema]);
export type PluginConfigurationValue = z.infer<typeof PluginConfigurationValueSchema>;

/**
 * The keys of `configuration` are free strings, and this schema doesn't compare them or their
 * values with the fields that the manifest declares.
 */
export const InstalledPluginSchema = z.object({
  manifest: PluginManifestSchema,
  enabled: z.boolean().default(true),
  configuration: z.record(z.string(), PluginConfigurationValueSchema).default({}),
});
export type InstalledPlugin = z.infer<typeof InstalledPluginSchema>;

/**
 * Holds whole records, whereas `contributes` in the manifest lists only their ids. Both allow 200
 * per kind.
 */
export const PluginContributionsSchema = z.object({
  commonEvents: z.array(CommonEventSchema).max(200).default([]),
  switches: z.array(SwitchDefinitionSchema).max(200).default([]),
  variables: z.array(VariableDefinitionSchema).max(200).default([]),
});
export type PluginContributions = z.infer<typeof PluginContributionsSchema>;

/**
 * One shared object whose lists aren't frozen. Copy it before adding records, or the additions
 * show up wherever it is used.
 */
export const EMPTY_PLUGIN_CONTRIBUTIONS: PluginContributions = {
  commonEvents: [],
  switches: [],
  variables: [],
};

export function permissionForHook(hook: PluginHookName): PluginPermission {
  return PLUGIN_HOOKS[hook];
}

/** The hooks that a plugin binds without the required permission. */
export function unpermittedHooks(manifest: PluginManifest): PluginHookName[] {
  const permissions = new Set(manifest.permissions);
  // Keeps the order of the bindings, and a hook that is bound twice without its permission appears
  // twice.
  return manifest.hooks.map(({ hook }) => hook).filter((hook) => !permissions.has(permissionForHook(hook)));
}

/** The permissions that a plugin requests although none of its hooks needs them. */
export function unusedPermissions(manifest: PluginManifest): PluginPermission[] {
  // Several hooks can need the same permission, as both battle hooks need "combat", so a set is
  // enough. Without hooks, all requested permissions are returned.
  const needed = new Set(manifest.hooks.map(({ hook }) => permissionForHook(hook)));
  return manifest.permissions.filter((permission) => !needed.has(permission));
}

/** The declared ids that aren't present. */
export function missing(declared: readonly string[], present: ReadonlySet<string>): string[] {
  // Order and duplicates of the first list are kept. `extra` is the same filter with the roles of
  // the lists swapped.
  return declared.filter((id) => !present.has(id));
}

/** The present ids that aren't declared. */
export function extra(present: readonly string[], declared: ReadonlySet<string>): string[] {
  return present.filter((id) => !declared.has(id));
}
