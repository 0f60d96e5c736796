import { z } from "zod";
import { memoize } from "../model/memoize";

type Order = (value: never) => unknown;

/**
 * Sorts the fields of records into the order of their schema, as parsing would, but much faster. Lists that several
 * records share stay shared.
 */
export function inSchemaOrder<Value>(schema: z.core.$ZodType, value: Value): Value {
  return (orderOf(schema, new Map())?.(value as never) ?? value) as Value;
}

/** Returns undefined if no value inside the schema has fields. */
function orderOf(
  schema: z.core.$ZodType,
  orders: Map<z.core.$ZodType, Order | undefined>,
): Order | undefined {
  if (orders.has(schema)) return orders.get(schema);
  let order: Order | undefined;
  if (schema instanceof z.ZodOptional || schema instanceof z.ZodDefault || schema instanceof z.ZodPrefault) {
    order = orderOf(schema.def.innerType, orders);
  } else if (schema instanceof z.ZodArray) {
    const ofEntry = orderOf(schema.element, orders);
    order = ofEntry && orderList(ofEntry);
  } else if (schema instanceof z.ZodObject) {
    order = orderFields(Object.entries(schema.shape).map(([key, field]) => [key, orderOf(field, orders)]));
  }
  orders.set(schema, order);
  return order;
}

function orderList(ofEntry: Order): Order {
  return memoize((list: readonly never[]) => list.map(ofEntry));
}

function orderFields(fields: readonly [key: string, order: Order | undefined][]): Order {
  return (record: Record<string, never>) => {
    const ordered: Record<string, unknown> = {};
    for (const [key, order] of fields) {
      const value = record[key];
      if (value !== undefined) ordered[key] = order ? order(value) : value;
    }
    return ordered;
  };
}
