import { useRef } from "react";
import type { z } from "zod";
import { recordFaults } from "../../form/record-faults";

/** Validates a record. Returns the same map as before while the errors are the same. */
export function useFaults(schema: z.ZodType, record: object): ReadonlyMap<string, string> {
  const known = useRef<{ record?: object; faults: ReadonlyMap<string, string> }>({ faults: new Map() });
  if (known.current.record !== record) {
    const faults = recordFaults(schema, record);
    const isSame =
      faults.size === known.current.faults.size &&
      [...faults].every(([path, message]) => known.current.faults.get(path) === message);
    known.current = { record, faults: isSame ? known.current.faults : faults };
  }
  return known.current.faults;
}
