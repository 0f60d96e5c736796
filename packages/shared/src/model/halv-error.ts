/**
 * Gives errors a fixed code to branch on and a suggestion to show beside the message.
 */
type HalvErrorCode =
  | "MISSING_FILE"
  | "PERMISSION_DENIED"
  | "INVALID_PROJECT"
  | "VALIDATION_FAILED"
  | "UNSUPPORTED_ASSET"
  | "INVALID_SAVE";

/** An error for the author: what happened, and what to do. */
export class HalvError extends Error {
  override readonly name = "HalvError";
  readonly code: HalvErrorCode;
  readonly suggestion: string;
  /**
   * `declare` creates no field, so an error without details has no `details` key.
   */
  declare readonly details?: string;

  constructor(code: HalvErrorCode, message: string, suggestion: string, details?: string) {
    super(message);
    this.code = code;
    this.suggestion = suggestion;
    if (details !== undefined) this.details = details;
  }
}
