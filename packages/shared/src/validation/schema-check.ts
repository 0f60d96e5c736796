import { z } from "zod";
import { AnimationFrameSchema } from "../model/animations";
import { type ProjectBundle, ProjectBundleSchema } from "../model/bundle";
import { MapEventSchema } from "../model/map-events";
import { memoize } from "../model/memoize";
import { oneForEachValue } from "../model/schema-failure";
import { TileDefinitionSchema } from "../model/tilesets";
import { describeValueFault } from "../model/value-faults";
import { error } from "./issue";
import type { ValidationMemory } from "./memory";
import type { ValidationIssue } from "./validate-project";

type SchemaCheck = { bundle: ProjectBundle } | { issues: ValidationIssue[] };

const MEND_VALUE = "Correct the highlighted value and save again.";

/** Either the whole bundle with its defaults filled in, or what is wrong with its form. */
export function checkSchema(bundle: unknown, memory: ValidationMemory | undefined): SchemaCheck {
  const schema = memory ? rememberingSchema(memory) : ProjectBundleSchema;
  const parsed = schema.safeParse(bundle, { error: describeValueFault });
  if (parsed.success) return { bundle: parsed.data };
  const issues = oneForEachValue(parsed.error.issues).map(({ path, message }, position) =>
    error(`schema:${position}`, path.map(String).join(".") || "project", message, MEND_VALUE),
  );
  return { issues };
}

/** Parses record by record, so that the memory knows them before the whole bundle is checked. */
export function* parseRecords(bundle: object, memory: ValidationMemory): Generator<void> {
  const { shape } = rememberingSchema(memory) as unknown as z.ZodObject;
  for (const [key, value] of Object.entries(bundle)) {
    for (const part of Array.isArray(value) ? value.map((record) => [record]) : [value]) {
      shape[key]?.safeParse(part);
      yield;
    }
  }
}

/** As `parseRecords`, for a bundle that another check has answered: takes its records for right without a look. */
export function* trustRecords(bundle: object, memory: ValidationMemory): Generator<void> {
  const { shape } = rememberingSchema(memory) as unknown as z.ZodObject;
  for (const [key, value] of Object.entries(bundle)) {
    if (shape[key]) trustParts(shape[key], value, memory);
    yield;
  }
}

function trustParts(schema: z.core.$ZodType, value: unknown, memory: ValidationMemory): void {
  if (typeof value !== "object" || value === null || !holdsParts(schema)) return;
  const remembered = rememberedParts.get(schema);
  if (remembered) {
    if (memory.knows(remembered.parse, value)) return;
    memory.learn(remembered.parse, value, { value, issues: [] });
    trustParts(remembered.schema, value, memory);
  } else if (schema instanceof z.ZodArray) {
    for (const entry of value as unknown[]) trustParts(schema.element, entry, memory);
  } else if (schema instanceof z.ZodObject) {
    for (const [key, entry] of Object.entries(value)) {
      if (schema.shape[key]) trustParts(schema.shape[key], entry, memory);
    }
  } else for (const inner of innerSchemas(schema)) trustParts(inner, value, memory);
}

/** Spares a walk through what has nothing to remember. */
const holdsParts = memoize(
  (schema: z.core.$ZodType): boolean => rememberedParts.has(schema) || innerSchemas(schema).some(holdsParts),
);

function innerSchemas(schema: z.core.$ZodType): z.core.$ZodType[] {
  if (schema instanceof z.ZodObject) return Object.values(schema.shape);
  if (schema instanceof z.ZodArray) return [schema.element];
  return schema instanceof z.ZodDefault || schema instanceof z.ZodPrefault ? [schema.def.innerType] : [];
}

const rememberingSchema = memoize(
  (memory: ValidationMemory) =>
    rememberParts(ProjectBundleSchema, memory, isRecord) as z.ZodType<ProjectBundle>,
);

interface RememberedPart {
  schema: z.core.$ZodType;
  parse(part: unknown): z.core.ParsePayload;
}

/** By the schemas that stand in their places. */
const rememberedParts = new WeakMap<z.core.$ZodType, RememberedPart>();

type SchemaTest = (schema: z.core.$ZodType) => boolean;

const isRecord: SchemaTest = (schema) => schema instanceof z.ZodObject;
/** Records hold few things that are worth remembering by themselves: cells by the million, tiles, frames and events. */
const MANY_IN_A_RECORD: readonly z.core.$ZodType[] = [
  TileDefinitionSchema,
  AnimationFrameSchema,
  MapEventSchema,
];
const isManyInARecord: SchemaTest = (schema) =>
  schema instanceof z.ZodCustom || MANY_IN_A_RECORD.includes(schema);

/**
 * The same schema, except that its lists, their records and the cell lists inside them are parsed only when
 * they are new. The parsed form of a known part is the same object again, so the checks can re-use what they
 * know about it.
 */
function rememberParts(
  schema: z.core.$ZodType,
  memory: ValidationMemory,
  isPart: SchemaTest,
): z.core.$ZodType {
  const inner = (part: z.core.$ZodType) => rememberParts(part, memory, isPart);
  if (schema instanceof z.ZodObject) {
    const fields = Object.entries(schema.shape).map(([key, field]) => [key, inner(field)]);
    return schema.clone({ ...schema.def, shape: Object.fromEntries(fields) });
  }
  if (schema instanceof z.ZodDefault || schema instanceof z.ZodPrefault) {
    return schema.clone({ ...schema.def, innerType: inner(schema.def.innerType) } as never);
  }
  if (schema instanceof z.ZodArray) {
    if (!isPart(schema.element))
      return schema.clone({ ...schema.def, element: inner(schema.element) } as never);
    // There are too many small parts to know them in both forms.
    const knowsParsed = isPart === isRecord;
    const known = rememberParts(schema.element, memory, isManyInARecord);
    const element = rememberedPart(known, memory, knowsParsed);
    return rememberedPart(schema.clone({ ...schema.def, element } as never), memory, knowsParsed);
  }
  return isPart(schema) ? rememberedPart(schema, memory) : schema;
}

/** Parses valid records in half the time. The page's policy allows no compiled code. */
const compiledSchema = (schema: z.core.$ZodType) =>
  z.core.util.allowsEval.value ? z.compile(schema) : schema;

/** With `knowsParsed`, a parsed part that is parsed again stays the same object. */
function rememberedPart(
  schema: z.core.$ZodType,
  memory: ValidationMemory,
  knowsParsed = false,
): z.core.$ZodType {
  let compiled: z.core.$ZodType | undefined;
  const parse = (part: unknown): z.core.ParsePayload => {
    if (Array.isArray(part) && memory.stayRight(parse, ({ issues }) => issues.length === 0, part))
      return { value: part, issues: [] };
    compiled ??= compiledSchema(schema);
    const parsed = compiled._zod.run({ value: part, issues: [] }, { async: false }) as z.core.ParsePayload;
    if (knowsParsed && parsed.issues.length === 0) memory.learn(parse, parsed.value as object, parsed);
    return parsed;
  };
  const remembered = z.transform((part: unknown, context) => {
    const parsed = typeof part === "object" && part !== null ? memory.recall(parse, part) : parse(part);
    // Copied, because the path of an issue is extended in place on its way out to the bundle.
    for (const issue of parsed.issues) context.issues.push({ ...issue, path: [...(issue.path ?? [])] });
    return parsed.value;
  });
  rememberedParts.set(remembered, { schema, parse });
  return remembered;
}
