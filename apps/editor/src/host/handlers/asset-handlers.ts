import { stat } from "node:fs/promises";
import path from "node:path";
import { AssetCategorySchema } from "@halvane/shared/model/assets";
import { z } from "zod";
import { createAssetPng, writeAssetPng } from "../assets/asset-pngs";
import { SUPPORTED_EXTENSIONS, toDataUrl } from "../assets/file-formats";
import { importAssets } from "../assets/import-assets";
import { MAX_SHEET_BYTES } from "../assets/png-payload";
import { type FoundAssetFile, findAssetFile, readAssetFile } from "../assets/read-asset-file";
import { exportSpriteSheet, readExternalSheet } from "../assets/sprite-sheets";
import { pathExists } from "../files/path-exists";
import { areFilesBeingReplaced, type NewEntry } from "../files/replace-files-together";
import type { ProjectService } from "../project/project-service";
import { findIndexFile } from "../project/read-project";
import { copyStarterArtIntoProject } from "../shipped/starter-art";
import { parseArgument, projectFolder, text, type UncheckedHandlers } from "./arguments";
import { choosePaths } from "./choose-paths";
import { withFilesAtHand } from "./files-at-hand";

const MAX_BASE64_LENGTH = 64 * 1024 * 1024;
const MAX_SIDECAR_LENGTH = 4 * 1024 * 1024;
const MOST_FILES_AT_ONCE = 1000;
const MOST_TIMES_AT_ONCE = 100_000;
/** A reply is sent as one string. This limit keeps it below the maximum length of strings. */
const MOST_BYTES_AT_ONCE = 50 * 1024 * 1024;

const AssetPathSchema = text(1024);
const Base64Schema = text(MAX_BASE64_LENGTH).regex(/^[A-Za-z0-9+/]+=*$/, "Expected base64.");
const BytesSchema = z
  .instanceof(Uint8Array)
  .refine(({ length }) => length <= MAX_SHEET_BYTES, "That image is too large to write into the project.");
const DigestSchema = z
  .string()
  .regex(/^[0-9a-f]{64}$/)
  .optional();
const DroppedFilesSchema = z
  .array(z.object({ name: text(255), bytes: z.instanceof(Uint8Array) }))
  .max(MOST_FILES_AT_ONCE);

/** Returns the first files, as many as fit into one reply. */
function inOneAnswer(files: readonly (FoundAssetFile | null)[]): readonly (FoundAssetFile | null)[] {
  let bytes = 0;
  for (const [index, file] of files.entries()) {
    const size = file?.size ?? 0;
    if (bytes > 0 && bytes + size > MOST_BYTES_AT_ONCE) return files.slice(0, index);
    bytes += size;
  }
  return files;
}

export function assetHandlers(projects: ProjectService) {
  const find = async (relativePath: unknown, rootPath = projects.requireRoot()) =>
    findAssetFile(rootPath, parseArgument(text(), relativePath), projects.shipped);

  const readDataUrl = async (file: FoundAssetFile) => {
    const { mimeType, bytes } = await readAssetFile(file);
    return toDataUrl(mimeType, bytes);
  };

  return {
    async importAssets(category, expectedRoot, dropped) {
      const checked = parseArgument(AssetCategorySchema, category);
      const project = projectFolder(expectedRoot);
      const take = (paths: string[]) =>
        projects.change(project, (root) => importAssets(root, paths, checked));
      if (dropped !== undefined) return withFilesAtHand(parseArgument(DroppedFilesSchema, dropped), take);
      const chosen = await choosePaths({
        title: `Import ${checked}`,
        properties: ["openFile", "multiSelections"],
        filters: [{ name: "Supported assets", extensions: SUPPORTED_EXTENSIONS }],
      });
      return chosen.length === 0 ? { files: [], leftOut: [] } : take(chosen);
    },
    async readAssetDataUrl(relativePath) {
      return readDataUrl(await find(relativePath));
    },
    async readAssetDataUrls(relativePaths) {
      const paths = parseArgument(z.array(z.unknown()).max(MOST_FILES_AT_ONCE), relativePaths);
      const files = await Promise.all(paths.map((path) => find(path).catch(() => null)));
      return Promise.all(inOneAnswer(files).map((file) => file && readDataUrl(file).catch(() => null)));
    },
    async getAssetTimes(relativePaths) {
      const paths = parseArgument(z.array(text()).max(MOST_TIMES_AT_ONCE), relativePaths);
      const timeOf = async (path: string) => (await stat((await find(path)).filePath)).mtimeMs;
      return Promise.all(paths.map((path) => timeOf(path).catch(() => null)));
    },
    async readAssetFile(relativePath, projectPath) {
      if (projectPath === undefined) return readAssetFile(await find(relativePath));
      const indexPath = findIndexFile(parseArgument(text(), projectPath));
      const rootPath = path.dirname(indexPath);
      if (!(await pathExists(indexPath))) throw new Error("There is no project in this folder.");
      if (await areFilesBeingReplaced(rootPath)) throw new Error("Opening the project may change this file.");
      return readAssetFile(await find(relativePath, rootPath));
    },
    async writeAssetPng(relativePath, png, expectedRoot, replaced, keepsPainted) {
      const file = parseArgument(AssetPathSchema, relativePath);
      const payload = parseArgument(typeof png === "string" ? Base64Schema : BytesSchema, png);
      const digest = parseArgument(DigestSchema, replaced);
      const root = projectFolder(expectedRoot);
      const keeps = parseArgument(z.boolean().optional(), keepsPainted);
      const write = (rootPath: string, alongside?: readonly NewEntry[]) =>
        writeAssetPng(rootPath, file, payload, digest, alongside);
      // Without a hash, the PNG was imported, not painted. It has none of the unsaved pixels, so they stay in the
      // recovery copy.
      if (digest === undefined) return projects.change(root, write);
      await projects.savePaintedSheet(file, root, write, keeps);
    },
    async createAssetPng(category, fileStem, base64, expectedRoot) {
      const folder = parseArgument(z.enum(["sprites", "portraits"]), category);
      const stem = parseArgument(text(80), fileStem);
      const payload = parseArgument(Base64Schema, base64);
      const project = projectFolder(expectedRoot);
      return projects.change(project, (root) => createAssetPng(root, folder, stem, payload));
    },
    async exportSpriteSheet(relativePath, outputFolder, manifestJson, expectedRoot) {
      const file = parseArgument(AssetPathSchema, relativePath);
      const output = parseArgument(text(4096), outputFolder);
      const sidecar = parseArgument(text(MAX_SIDECAR_LENGTH), manifestJson);
      const root = projects.requireRoot(projectFolder(expectedRoot));
      return exportSpriteSheet(root, file, output, sidecar);
    },
    async chooseSpriteSheet() {
      const [chosen] = await choosePaths({
        title: "Choose an edited sprite sheet",
        properties: ["openFile"],
        filters: [{ name: "PNG image", extensions: ["png"] }],
      });
      return chosen === undefined ? null : readExternalSheet(chosen);
    },
    async copyStarterArtFiles(assetIds, expectedRoot) {
      const ids = parseArgument(z.array(text(160)).max(1000), assetIds);
      const project = projectFolder(expectedRoot);
      return projects.change(project, (root) => copyStarterArtIntoProject(root, ids, projects.shipped));
    },
    async copyGenrePackFiles(packId, expectedRoot) {
      return projects.copyGenrePack(parseArgument(text(120), packId), projectFolder(expectedRoot));
    },
  } satisfies Partial<UncheckedHandlers>;
}
