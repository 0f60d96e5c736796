import type { UpdateOutcome } from "../../../bridge/operations";

/** Describes the result of an update check in one sentence. */
export function describeUpdateOutcome(outcome: UpdateOutcome): string {
  switch (outcome.kind) {
    case "no-source":
      return "This build has no update source configured, so nothing was requested.";
    case "consent-required":
      return "The update check needs your permission before it can make a request.";
    case "up-to-date":
      return `Version ${outcome.currentVersion} is the latest release.`;
    case "update-available":
      return `Version ${outcome.latestVersion} is available. You are running ${outcome.currentVersion}.`;
    case "unreachable":
      return `The update source could not be read: ${outcome.message}`;
  }
}
