/*
 * Keeps the editor's settings in one JSON file and checks them against a schema on reading and
 * before writing. Updates run through a queue, so each merges its patch into what the previous one
 * stored.
 */
import { z } from "zod";
import { atomicWriteJson } from "../files/atomic-write";
import { readJson } from "../files/read-json";
import { TaskQueue } from "../files/task-queue";

export const UpdateConsentSchema = z.enum(["unset", "granted", "declined"]);

export const EditorSettingsSchema = z.object({
  updateConsent: UpdateConsentSchema.default("unset"),
  lastUpdateCheckAt: z.string().max(40).optional(),
  lastAnnouncedVersion: z.string().max(40).optional(),
});
export type EditorSettings = z.infer<typeof EditorSettingsSchema>;

export class EditorSettingsRepository {
  readonly #filePath: string;
  readonly #changes = new TaskQueue();

  constructor(filePath: string) {
    this.#filePath = filePath;
  }

  /** Returns the default settings if the file is missing or damaged. */
  async read(): Promise<EditorSettings> {
    const stored = await readJson(this.#filePath).catch(() => undefined);
    // One invalid field discards the whole stored object, including its valid fields.
    return EditorSettingsSchema.safeParse(stored).data ?? EditorSettingsSchema.parse({});
  }

  update(patch: Partial<EditorSettings>): Promise<EditorSettings> {
    return this.#changes.run(async () => {
      // Reads within the queued task, so the patch meets current values. An invalid patch throws
      // here, before the file is touched.
      const settings = EditorSettingsSchema.parse({ ...(await this.read()), ...patch });
      await atomicWriteJson(this.#filePath, settings);
      return settings;
    });
  }
}
