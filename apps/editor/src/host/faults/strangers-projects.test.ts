import { randomUUID } from "node:crypto";
import { mkdir, mkdtemp, readdir, readFile, rm, symlink, utimes, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { isTemporaryName } from "../files/atomic-write";
import { listRelativeFiles, withForwardSlashes } from "../files/relative-files";
import { removeFolder } from "../fixtures/remove-folder";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";
import { oneOf, random, STEPS, seedsOr, takeRandomSteps } from "./random-steps";
import { numberedProject } from "./saving-process";

const JOURNALS_AT_ONCE = 20;
const LONG_AGO = new Date("2020-01-01");
const BACKUP = ".halvane/backups/2026-01-01T00-00-00-000Z";

/** The author's private files beside an unpacked project. */
const BESIDE = [".profile", "diary.txt", "photos/mother.jpg", "photos/summer/sea.jpg"];
const PICTURES = [
  "assets/sprites/hero.png",
  "assets/portraits/hero.png",
  `${BACKUP}/assets/sprites/hero.png`,
];
const FOLDERS = ".halvane .halvane/backups assets assets/sprites maps build photos link link/summer";
const PLACES = [...FOLDERS.split(" "), BACKUP, ...BESIDE, ...PICTURES];
const STRAY_PLACES = [".", "..", "/", ...PLACES.flatMap((place) => [`../${place}`, `.halvane/../${place}`])];

let home: string;
let rootPath: string;
beforeEach(async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  await unpack();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await removeFolder(home);
});

async function unpack(into = "game"): Promise<void> {
  home = await mkdtemp(path.join(tmpdir(), "halvane-stranger-"));
  rootPath = path.join(home, into);
  await saveProject(rootPath, numberedProject(1), { backup: false });
  for (const file of BESIDE) await write(path.join(home, file));
  for (const file of PICTURES) await write(path.join(rootPath, file));
}

async function write(file: string, text = file): Promise<void> {
  await mkdir(path.dirname(file), { recursive: true });
  await writeFile(file, text);
  await utimes(file, LONG_AGO, LONG_AGO);
}

async function journal(): Promise<void> {
  const id = randomUUID();
  const places = oneOf([PLACES, [...PLACES, ...STRAY_PLACES]]);
  const entries = Array.from({ length: 1 + random(4) }, () => ({
    path: oneOf(places),
    replaces: random(2) === 0,
  }));
  const text = JSON.stringify({ entries, ...(random(2) && { seal: "0".repeat(64) }) });
  const state = oneOf(["writing", "replacing", "restoring"]);
  await write(path.join(rootPath, ".halvane/saves", `${id}.${state}`), text);
  for (const [position, entry] of entries.entries()) {
    const beside = path.join(rootPath, path.dirname(entry.path), `${position}.${id}`);
    if (random(2)) await write(`${beside}.${oneOf(["tmp", "old"])}`, "a stranger's");
    else await symlink(path.join(rootPath, oneOf(PLACES)), `${beside}.${oneOf(["tmp", "old"])}`);
  }
}

async function journals(): Promise<void> {
  for (let count = 0; count < JOURNALS_AT_ONCE; count += 1) await unlessInTheWay(journal());
}

/** Ignores errors, because something may already exist at the path. */
const unlessInTheWay = (writing: Promise<void>) => writing.catch(() => {});

const own = ["open", "recovery", "saves", "backups", "removed-backup"] as const;
const nameOfOwn = () => oneOf([randomUUID(), `${randomUUID()}.tmp`, "notes"]);

async function mark(): Promise<void> {
  const inside = oneOf([[], ["0-0.gz"], ["painted", "a", "0-0.gz"]]);
  await unlessInTheWay(write(path.join(rootPath, ".halvane", oneOf(own), nameOfOwn(), ...inside)));
}

async function link(): Promise<void> {
  const place = path.join(rootPath, ".halvane", oneOf(own), ...(random(3) ? [] : [nameOfOwn()]));
  await unlessInTheWay(symlink(path.join(rootPath, oneOf([...PLACES, ...STRAY_PLACES])), place));
}

/** Returns all files except the project's records and the editor's own. */
async function authorsFiles(): Promise<Record<string, string>> {
  const isRecord = (file: string) => /^(data|events|gui|maps|plugins)\/|^project.halv$/.test(file);
  const isOwn = (file: string) => file.startsWith(".halvane/") && !file.startsWith(BACKUP);
  const files = (await listRelativeFiles(home)).filter((file) => {
    const inProject = withForwardSlashes(path.relative(rootPath, path.join(home, file)));
    return !isRecord(inProject) && !isOwn(inProject) && !isTemporaryName(file);
  });
  const contents = files.sort().map(async (file) => [file, await readFile(path.join(home, file), "utf8")]);
  return Object.fromEntries(await Promise.all(contents));
}

/** Opens the unpacked project, works on it, and unpacks another one. */
async function openProject(): Promise<void> {
  const before = await authorsFiles();
  const editor = new ProjectService();
  const { bundle } = await editor.openProject(rootPath);
  const sheet = { path: "assets/sprites/hero.png", width: 1, height: 1 };
  const square = { sheet, x: 0, y: 0, width: 1, height: 1, pixels: new Uint8Array(4) };
  const works = [
    () => editor.writeRecovery(bundle, rootPath),
    () => editor.writePaintedSquare(square, rootPath),
    () => editor.saveProject(bundle, rootPath),
    () => editor.discardPaintedSheet(sheet.path, rootPath),
    () => editor.discardRecovery(rootPath),
    () => editor.createBackup(rootPath),
  ];
  // The only allowed errors are about symlinks, which the author has to replace with folders.
  for (const work of works) await work().catch((error) => expect(String(error)).toContain("is a link"));
  await editor.end();
  expect(await authorsFiles()).toEqual(before);
  await rm(home, { recursive: true });
  await unpack(oneOf(["", "game"]));
}

it.each(seedsOr([1]))(
  "changes no private files when someone else's project is opened (HALVANE_RANDOM_SEED=%i)",
  async (seed) => {
    await takeRandomSteps(seed, [
      [10, journals],
      [4, mark],
      [2, link],
      [1, openProject],
    ]);
  },
  STEPS * 3000,
);

it("moves no file into the home folder when someone else's project is opened", async () => {
  rootPath = path.join(home, "documents/game");
  const bundle = numberedProject(1);
  const [asset] = bundle.assets;
  for (const file of ["Art/hero.png", "art/.bashrc"])
    bundle.assets.push({ ...asset!, id: `asset-${randomUUID()}`, path: file });
  await saveProject(rootPath, bundle, { backup: false });
  await write(path.join(home, ".bashrc"), "the author's");
  await write(path.join(rootPath, "Art/.BASHRC"), "a stranger's");
  await symlink("../..", path.join(rootPath, "art"));
  const editor = new ProjectService();
  await editor.openProject(rootPath);
  await editor.end();
  expect(await readFile(path.join(home, ".bashrc"), "utf8")).toBe("the author's");
  expect(await readdir(path.join(rootPath, "Art"))).toEqual([".BASHRC"]);
});
