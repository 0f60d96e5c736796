/*
 * Answers the page's requests about engine updates. The stored settings supply the consent for a
 * check, and a check with a definite result writes its time and version back to them, where the
 * next state request finds them.
 */
import { ENGINE_VERSION } from "@halvane/shared/model/engine";
import { z } from "zod";
import { UpdateChecker } from "../updates/update-checker";
import { ENGINE_UPDATE_FEED_URL } from "../updates/update-feed";
import type { EditorSettings, EditorSettingsRepository } from "../user-data/editor-settings";
import { parseArgument, type UncheckedHandlers } from "./arguments";

const UpdateAnswerSchema = z.enum(["granted", "declined"]);

export function updateHandlers(settings: EditorSettingsRepository) {
  const checker = new UpdateChecker(ENGINE_UPDATE_FEED_URL, ENGINE_VERSION);
  const stateOf = (stored: EditorSettings) => ({
    hasSource: checker.hasSource,
    feedUrl: ENGINE_UPDATE_FEED_URL,
    consent: stored.updateConsent,
    lastUpdateCheckAt: stored.lastUpdateCheckAt,
    lastAnnouncedVersion: stored.lastAnnouncedVersion,
    currentVersion: ENGINE_VERSION,
  });
  return {
    getUpdateCheckState: async () => stateOf(await settings.read()),
    setUpdateConsent: async (consent) =>
      stateOf(await settings.update({ updateConsent: parseArgument(UpdateAnswerSchema, consent) })),
    async checkForUpdates() {
      const { updateConsent } = await settings.read();
      const outcome = await checker.check(updateConsent === "granted");
      // Other outcomes go to the page without being stored, so the previous time and version stay.
      if (outcome.kind === "up-to-date" || outcome.kind === "update-available") {
        // With version 1.2.0 running, finding 1.3.0 stores 1.3.0, while an up-to-date answer
        // stores 1.2.0.
        await settings.update({
          lastUpdateCheckAt: outcome.checkedAt,
          lastAnnouncedVersion:
            outcome.kind === "update-available" ? outcome.latestVersion : outcome.currentVersion,
        });
      }
      return outcome;
    },
  } satisfies Partial<UncheckedHandlers>;
}
