import type { ValidationIssue } from "./validate-project";

export type Issues = Iterable<ValidationIssue>;

/** An issue that blocks release builds. */
export function error(id: string, location: string, message: string, suggestion: string): ValidationIssue {
  return { id, severity: "error", location, message, suggestion };
}

export function warning(id: string, location: string, message: string, suggestion: string): ValidationIssue {
  return { id, severity: "warning", location, message, suggestion };
}

export function hint(id: string, location: string, message: string, suggestion: string): ValidationIssue {
  return { id, severity: "info", location, message, suggestion };
}
