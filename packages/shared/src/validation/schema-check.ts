import { z } from "zod";
import { type ProjectBundle, ProjectBundleSchema } from "../model/bundle";
import { error } from "./issue";
import type { ValidationMemory } from "./memory";
import type { ValidationIssue } from "./validate-project";

export type SchemaCheck = { bundle: ProjectBundle } | { issues: ValidationIssue[] };

const MEND_VALUE = "Correct the highlighted value and save again.";

const rememberingSchemas = new WeakMap<ValidationMemory, z.ZodType<ProjectBundle>>();

/** Either the whole bundle with its defaults filled in, or what is wrong with its form. */
export function checkSchema(bundle: unknown, memory: ValidationMemory): SchemaCheck {
  try {
    const remembered = rememberingSchema(memory).safeParse(bundle);
    if (remembered.success) return { bundle: remembered.data };
    const { error: failure } = ProjectBundleSchema.safeParse(bundle);
    const findings = failure?.issues ?? remembered.error.issues;
    return {
      issues: findings.map((finding, position) => schemaIssue(position, finding.path, finding.message)),
    };
  } catch (failure) {
    // Commands nested without end, or a record that holds itself, exhaust the stack.
    const reason = failure instanceof Error ? failure.message : String(failure);
    return { issues: [schemaIssue(0, [], `The project cannot be read: ${reason}`)] };
  }
}

function schemaIssue(position: number, path: readonly PropertyKey[], message: string): ValidationIssue {
  return error(`schema:${position}`, path.map(String).join(".") || "project", message, MEND_VALUE);
}

function rememberingSchema(memory: ValidationMemory): z.ZodType<ProjectBundle> {
  let schema = rememberingSchemas.get(memory);
  if (!schema) {
    schema = rememberRecords(ProjectBundleSchema, memory) as z.ZodType<ProjectBundle>;
    rememberingSchemas.set(memory, schema);
  }
  return schema;
}

/**
 * The same schema, except that the records of its lists are parsed only when they are new. The parsed form
 * of a known record is the same object again, so the checks can re-use what they know about it.
 */
function rememberRecords(schema: z.core.$ZodType, memory: ValidationMemory): z.core.$ZodType {
  if (schema instanceof z.ZodObject) {
    const fields = Object.entries(schema.shape).map(([key, field]) => [
      key,
      rememberRecords(field as z.core.$ZodType, memory),
    ]);
    return schema.clone({ ...schema.def, shape: Object.fromEntries(fields) });
  }
  if (schema instanceof z.ZodDefault || schema instanceof z.ZodPrefault) {
    return schema.clone({ ...schema.def, innerType: rememberRecords(schema.def.innerType, memory) } as never);
  }
  if (schema instanceof z.ZodArray && schema.element instanceof z.ZodObject) {
    return schema.clone({ ...schema.def, element: rememberedRecord(schema.element, memory) } as never);
  }
  return schema;
}

function rememberedRecord(schema: z.ZodObject, memory: ValidationMemory): z.core.$ZodType {
  const parse = (record: object) => schema.safeParse(record);
  return z.transform((record: unknown, context) => {
    const parsed =
      typeof record === "object" && record !== null ? memory.recall(parse, record) : schema.safeParse(record);
    if (parsed.success) return parsed.data;
    context.issues.push({ code: "custom", message: "invalid", input: record });
    return z.NEVER;
  });
}
