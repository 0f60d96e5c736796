import { z } from "zod";
import { AnimationFrameSchema } from "../model/animations";
import { type ProjectBundle, ProjectBundleSchema } from "../model/bundle";
import { MapEventSchema } from "../model/map-events";
import { memoize } from "../model/memoize";
import { oneIssuePerValue } from "../model/schema-failure";
import { TileDefinitionSchema } from "../model/tilesets";
import { describeValueFault } from "../model/value-faults";
import { error } from "./issue";
import type { ValidationMemory } from "./memory";
import type { ValidationIssue } from "./validate-project";

type SchemaCheck = { bundle: ProjectBundle } | { issues: ValidationIssue[] };

const CORRECT_VALUE = "Correct the highlighted value and save again.";

/** Returns the project with its defaults filled in, or the issues of the values that don't match the schema. */
export function checkSchema(bundle: unknown, memory: ValidationMemory | undefined): SchemaCheck {
  const schema = memory ? cachingSchema(memory) : ProjectBundleSchema;
  const parsed = schema.safeParse(bundle, { error: describeValueFault });
  if (parsed.success) return { bundle: parsed.data };
  const issues = oneIssuePerValue(parsed.error.issues).map(({ path, message }, position) =>
    error(`schema:${position}`, path.map(String).join(".") || "project", message, CORRECT_VALUE),
  );
  return { issues };
}

/** Parses record by record and caches the results, so that checking the whole project afterwards is fast. */
export function* parseRecords(bundle: object, memory: ValidationMemory): Generator<void> {
  const { shape } = cachingSchema(memory) as unknown as z.ZodObject;
  for (const [key, value] of Object.entries(bundle)) {
    for (const part of Array.isArray(value) ? value.map((record) => [record]) : [value]) {
      shape[key]?.safeParse(part);
      yield;
    }
  }
}

/**
 * Like `parseRecords`, for a project that was already checked elsewhere: caches its records as valid without parsing
 * them.
 */
export function* trustRecords(bundle: object, memory: ValidationMemory): Generator<void> {
  const { shape } = cachingSchema(memory) as unknown as z.ZodObject;
  for (const [key, value] of Object.entries(bundle)) {
    if (shape[key]) trustParts(shape[key], value, memory);
    yield;
  }
}

function trustParts(schema: z.core.$ZodType, value: unknown, memory: ValidationMemory): void {
  if (typeof value !== "object" || value === null || !hasCachedParts(schema)) return;
  const cached = cachedParts.get(schema);
  if (cached) {
    if (memory.has(cached.parse, value)) return;
    memory.store(cached.parse, value, { value, issues: [] });
    trustParts(cached.schema, value, memory);
  } else if (schema instanceof z.ZodArray) {
    for (const entry of value as unknown[]) trustParts(schema.element, entry, memory);
  } else if (schema instanceof z.ZodObject) {
    for (const [key, entry] of Object.entries(value)) {
      if (schema.shape[key]) trustParts(schema.shape[key], entry, memory);
    }
  } else for (const inner of innerSchemas(schema)) trustParts(inner, value, memory);
}

/** Whether any part inside the schema is cached. Schemas without cached parts don't have to be searched. */
const hasCachedParts = memoize(
  (schema: z.core.$ZodType): boolean => cachedParts.has(schema) || innerSchemas(schema).some(hasCachedParts),
);

function innerSchemas(schema: z.core.$ZodType): z.core.$ZodType[] {
  if (schema instanceof z.ZodObject) return Object.values(schema.shape);
  if (schema instanceof z.ZodArray) return [schema.element];
  return schema instanceof z.ZodDefault || schema instanceof z.ZodPrefault ? [schema.def.innerType] : [];
}

const cachingSchema = memoize(
  (memory: ValidationMemory) =>
    withCachedParts(ProjectBundleSchema, memory, isRecord) as z.ZodType<ProjectBundle>,
);

interface CachedPart {
  schema: z.core.$ZodType;
  parse(part: unknown): z.core.ParsePayload;
}

/** The cached parts, by the schemas that replace them. */
const cachedParts = new WeakMap<z.core.$ZodType, CachedPart>();

type SchemaTest = (schema: z.core.$ZodType) => boolean;

const isRecord: SchemaTest = (schema) => schema instanceof z.ZodObject;
/**
 * The parts inside records that are worth caching by themselves, because a record can have very many: tiles, frames,
 * events, and the millions of cells.
 */
const MANY_IN_A_RECORD: readonly z.core.$ZodType[] = [
  TileDefinitionSchema,
  AnimationFrameSchema,
  MapEventSchema,
];
const isManyInARecord: SchemaTest = (schema) =>
  schema instanceof z.ZodCustom || MANY_IN_A_RECORD.includes(schema);

/**
 * Returns the same schema with a cache: lists, their records and the cell lists inside them are only parsed if they
 * are new. A known part returns the same parsed object again, so the checks can reuse their results for it.
 */
function withCachedParts(
  schema: z.core.$ZodType,
  memory: ValidationMemory,
  isPart: SchemaTest,
): z.core.$ZodType {
  const inner = (part: z.core.$ZodType) => withCachedParts(part, memory, isPart);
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
    // There are too many small parts to cache their parsed form as well.
    const knowsParsed = isPart === isRecord;
    const known = withCachedParts(schema.element, memory, isManyInARecord);
    const element = cachedPart(known, memory, knowsParsed);
    return cachedPart(schema.clone({ ...schema.def, element } as never), memory, knowsParsed);
  }
  return isPart(schema) ? cachedPart(schema, memory) : schema;
}

/**
 * Compiled schemas parse valid records in half the time. In the editor's page, the content security policy forbids
 * compiled code.
 */
const compiledSchema = (schema: z.core.$ZodType) =>
  z.core.util.allowsEval.value ? z.compile(schema) : schema;

/** With `knowsParsed`, parsing an already parsed part returns the same object. */
function cachedPart(schema: z.core.$ZodType, memory: ValidationMemory, knowsParsed = false): z.core.$ZodType {
  let compiled: z.core.$ZodType | undefined;
  const parse = (part: unknown): z.core.ParsePayload => {
    if (Array.isArray(part) && memory.isStillValid(parse, ({ issues }) => issues.length === 0, part))
      return { value: part, issues: [] };
    compiled ??= compiledSchema(schema);
    const parsed = compiled._zod.run({ value: part, issues: [] }, { async: false }) as z.core.ParsePayload;
    if (knowsParsed && parsed.issues.length === 0) memory.store(parse, parsed.value as object, parsed);
    return parsed;
  };
  const cached = z.transform((part: unknown, context) => {
    const parsed = typeof part === "object" && part !== null ? memory.getOrCompute(parse, part) : parse(part);
    // Issues are copied, because Zod extends their path in place on the way up to the project.
    for (const issue of parsed.issues) context.issues.push({ ...issue, path: [...(issue.path ?? [])] });
    return parsed.value;
  });
  cachedParts.set(cached, { schema, parse });
  return cached;
}
