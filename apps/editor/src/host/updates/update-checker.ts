import { isNewerVersion } from "@halvane/shared/model/versions";
import type { UpdateOutcome } from "../../bridge/operations";
import { UPDATE_MANIFEST_MAX_BYTES, type UpdateManifest, UpdateManifestSchema } from "./update-feed";

const DEFAULT_TIMEOUT_MS = 10_000;

type UpdateRequest = (address: string, signal: AbortSignal) => Promise<Response>;

interface UpdateCheckerParts {
  request?: UpdateRequest;
  timeoutMs?: number;
  now?: () => Date;
}

/** Checks for updates: the editor's only network request, sent only with the author's consent. */
export class UpdateChecker {
  readonly #feedUrl: string;
  readonly #currentVersion: string;
  readonly #parts: Required<UpdateCheckerParts>;

  constructor(feedUrl: string, currentVersion: string, parts: UpdateCheckerParts = {}) {
    this.#feedUrl = feedUrl;
    this.#currentVersion = currentVersion;
    this.#parts = { request: defaultFetch, timeoutMs: DEFAULT_TIMEOUT_MS, now: () => new Date(), ...parts };
  }

  get hasSource(): boolean {
    return this.#feedUrl.trim() !== "";
  }

  /** Returns every problem as an outcome, and never throws. */
  async check(consentGranted: boolean): Promise<UpdateOutcome> {
    if (!this.hasSource) return { kind: "no-source" };
    if (!consentGranted) return { kind: "consent-required" };
    const checkedAt = this.#parts.now().toISOString();
    const answer = await this.#readAnnouncement();
    return typeof answer === "string"
      ? { kind: "unreachable", message: answer, checkedAt }
      : decideUpdateOutcome(this.#currentVersion, answer, checkedAt);
  }

  /** Returns the announcement, or the reason why there is none. */
  async #readAnnouncement(): Promise<UpdateManifest | string> {
    const abort = new AbortController();
    const timer = setTimeout(() => abort.abort(), this.#parts.timeoutMs);
    try {
      const response = await this.#parts.request(this.#feedUrl, abort.signal);
      if (!response.ok) return `the source answered with status ${response.status}`;
      const text = await readLimitedText(response, abort.signal);
      return text === undefined
        ? "the answer was too large to be an update announcement"
        : parseAnnouncement(text);
    } catch {
      return abort.signal.aborted ? "the source did not answer in time" : "no connection was available";
    } finally {
      clearTimeout(timer);
      // Cancels a response that wasn't read to its end.
      abort.abort();
    }
  }
}

export function decideUpdateOutcome(
  currentVersion: string,
  announcement: UpdateManifest,
  checkedAt: string,
): UpdateOutcome {
  return isNewerVersion(announcement.latestVersion, currentVersion)
    ? { kind: "update-available", currentVersion, ...announcement, checkedAt }
    : { kind: "up-to-date", currentVersion, checkedAt };
}

/** The request contains nothing that could identify an installation or a check. */
const defaultFetch: UpdateRequest = (address, signal) =>
  fetch(address, {
    signal,
    credentials: "omit",
    cache: "no-store",
    referrerPolicy: "no-referrer",
    redirect: "error",
  });

async function readLimitedText(response: Response, signal: AbortSignal): Promise<string | undefined> {
  // The signal is passed again, because the request may ignore it once the response has started.
  const body = response.body?.pipeThrough(new TextDecoderStream(), { signal });
  let text = "";
  for await (const piece of body ?? []) {
    text += piece;
    if (text.length > UPDATE_MANIFEST_MAX_BYTES) return undefined;
  }
  return text;
}

function parseAnnouncement(text: string): UpdateManifest | string {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    return "the answer was not readable as an update announcement";
  }
  const announcement = UpdateManifestSchema.safeParse(value);
  return announcement.success ? announcement.data : "the answer did not describe a release";
}
