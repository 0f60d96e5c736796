import { mkdir, mkdtemp, readdir, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { removeFolder } from "../fixtures/remove-folder";
import { mergeWork } from "../project/merge-work";
import { recordFiles } from "../project/project-files";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";
import { Cloud } from "./cloud";
import { oneOf, random, STEPS, seedsOr, takeRandomSteps } from "./random-steps";

interface Named {
  id: string;
  name: string;
}
/** File contents by path. */
type Files = ReadonlyMap<string, string>;

let folder: string;
let authors: Author[];
let server: Files;
/** Replaces the server for authors without version control. */
let cloud: Cloud | undefined;
let edits: number;
/** The file that each text was written into. */
let texts: Map<string, string>;
/** Texts that an author has replaced after seeing them. */
let settled: Set<string>;
/** All messages of the editors about saves. */
let told: string;

/** One of two people who share a project, each with a separate editor. */
class Author {
  readonly name: string;
  rootPath: string;
  editor = new ProjectService();
  /** The project as the window shows it. */
  bundle!: ProjectBundle;
  past: ProjectBundle[] = [];
  /** The clone's files when the author last shared them. */
  shared: Files = new Map();
  /** Conflicted copies that the editor has reported. */
  readonly copies = new Set<string>();

  constructor(name: string) {
    this.name = name;
    this.rootPath = path.join(folder, name);
  }

  async open(): Promise<void> {
    await this.editor.end();
    this.editor = new ProjectService();
    const { bundle, copiedFiles = [] } = await this.editor.openProject(this.rootPath);
    for (const file of copiedFiles) this.copies.add(file);
    Object.assign(this, { bundle, past: [] });
  }

  /**
   * Shows a changed project. Texts that are no longer in it count as settled, because an author who had seen them has
   * replaced them.
   */
  show(bundle: ProjectBundle): void {
    const left = textsIn(bundle);
    for (const text of textsIn(this.bundle)) if (!left.has(text)) settled.add(text);
    this.bundle = bundle;
  }

  edit(): void {
    const changed = structuredClone(this.bundle);
    edits += 1;
    const text = `${this.name} ${edits}`;
    const file = oneOf(EDITS)(changed, text);
    if (file) texts.set(text, file);
    this.past.push(this.bundle);
    this.show(changed);
  }

  undo(): void {
    const before = this.past.pop();
    if (before) this.show(before);
  }

  async save(): Promise<void> {
    told += (await this.editor.saveProject(this.bundle, this.rootPath)).replaced ?? "";
  }

  /** Commits, pulls and pushes the clone's files, with the project open or closed. */
  async share(isEnd = false): Promise<void> {
    if (authors.every(({ rootPath }) => rootPath === this.rootPath)) return;
    if (cloud) return cloud.carry(this.rootPath, isEnd);
    const own = await readFiles(this.rootPath);
    const files = [...new Set([...own.keys(), ...server.keys()])].map(
      (file): [string, string | undefined] => [
        file,
        mergeTexts(file, this.shared.get(file), own.get(file), server.get(file)),
      ],
    );
    server = new Map(files.filter((file): file is [string, string] => file[1] !== undefined));
    await this.bring(own);
  }

  async bring(own: Files): Promise<void> {
    for (const file of own.keys()) if (!server.has(file)) await rm(path.join(this.rootPath, file));
    for (const [file, text] of server) {
      if (own.get(file) === text) continue;
      await mkdir(path.dirname(path.join(this.rootPath, file)), { recursive: true });
      await writeFile(path.join(this.rootPath, file), text);
    }
    this.shared = server;
  }

  /** Simulates a crash after a recovery copy has been written, then restores the copy. */
  async crash(): Promise<void> {
    await this.editor.writeRecovery(this.bundle, this.rootPath);
    await this.editor.end();
    if (random(2) === 0) await this.share();
    await this.open();
    this.past.push(this.bundle);
    this.bundle = await this.editor.restoreRecovery(this.rootPath);
  }
}

beforeEach(async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  [edits, texts, settled, told] = [0, new Map(), new Set(), ""];
  folder = await mkdtemp(path.join(tmpdir(), "halvane-authors-"));
  const start = path.join(folder, "start");
  await saveProject(start, createSmallProject(), { backup: false });
  server = await readFiles(start);
  authors = ["Ada", "Ben"].map((name) => new Author(name));
  for (const author of authors) {
    await author.bring(new Map());
    await author.open();
  }
});
afterEach(async () => {
  await Promise.all(authors.map(({ editor }) => editor.end()));
  await removeFolder(folder);
});

const listsIn = (bundle: ProjectBundle) =>
  recordFiles(bundle).flatMap(({ path: file, records }) =>
    Array.isArray(records) && records.length > 1 ? [{ file, records: records as Named[] }] : [],
  );

/** Random edits. Those that write a text return the file that contains it. */
const EDITS: ((bundle: ProjectBundle, text: string) => string | undefined)[] = [
  (bundle, text) => {
    const { file, records } = oneOf(listsIn(bundle));
    oneOf(records).name = text;
    return file;
  },
  (bundle, text) => {
    const { file, records } = oneOf(listsIn(bundle));
    const copied = { ...oneOf(records), id: text.toLowerCase().replace(" ", "-"), name: text };
    records.splice(random(records.length + 1), 0, copied);
    return file;
  },
  (bundle) => {
    const { records } = oneOf(listsIn(bundle));
    records.splice(random(records.length), 1);
  },
  (bundle) => void oneOf(listsIn(bundle)).records.reverse(),
  ({ maps }, text) => {
    const map = oneOf(maps);
    map.name = text;
    return `maps/${map.id}.json`;
  },
  ({ maps }, text) => {
    const map = oneOf(maps);
    map.events.push({ ...map.events[0]!, id: text.toLowerCase().replace(" ", "-"), name: text });
    // A message that names the map is enough.
    return `in maps/${map.id}.json`;
  },
  ({ maps }, text) => {
    const id = text.toLowerCase().replace(" ", "-");
    maps.push({ ...oneOf(maps), id, name: text });
    return `maps/${id}.json`;
  },
  (bundle) => {
    // One map always stays: a project without maps can't be opened.
    const { id } = oneOf(bundle.maps);
    bundle.maps = bundle.maps.filter((map) => map.id !== id || id === "map-village");
  },
  ({ locales }, text) => {
    locales.de ??= { name: "Deutsch", game: {}, ui: {} };
    locales.de.game[oneOf(["Hello", "Bye", "Thanks"])] = text;
    return "data/locales.json";
  },
  ({ manifest }, text) => {
    manifest[oneOf(["developer", "gameTitle"] as const)] = text;
    return "project.halv";
  },
];

const textsIn = (value: unknown) => new Set(JSON.stringify(value).match(/(Ada|Ben) \d+/g));

async function readFiles(rootPath: string): Promise<Files> {
  const names = await readdir(rootPath, { recursive: true });
  const files = names.filter((name) => !name.startsWith(".halvane") && /\.(json|halv)$/.test(name)).sort();
  const read = files.map(
    async (file): Promise<[string, string]> => [file, await readFile(path.join(rootPath, file), "utf8")],
  );
  return new Map(await Promise.all(read));
}

/** Merges two versions like an author who prefers the local side in a conflict. */
function mergeTexts(file: string, before?: string, own?: string, others?: string): string | undefined {
  if (own === before) return others;
  if (others === before || own === others) return own;
  const versions = [before, own, others].map((text) => (text === undefined ? undefined : JSON.parse(text)));
  const settle = (replaced: unknown) => {
    for (const text of textsIn(replaced)) settled.add(text);
  };
  if (!file.startsWith("maps/") && file !== "project.halv") {
    return JSON.stringify(mergeWork(versions[0], versions[1], versions[2], settle), null, 2);
  }
  settle(versions[2] ?? null);
  return own;
}

const step = (take: (author: Author) => unknown) => async () => {
  const author = oneOf(authors);
  await take(author);
  return `${author.name}: ${take.toString().split(".").at(-1)}`;
};

const PLACES = ["in clones", "in a cloud", "in one folder"];

it.each(seedsOr([1]).flatMap((seed) => PLACES.map((place) => [place, seed] as const)))(
  "keeps or reports every change of two authors %s, after random steps (HALVANE_RANDOM_SEED=%i)",
  async (place, seed) => {
    cloud = place === "in a cloud" ? new Cloud() : undefined;
    if (place === "in one folder") {
      authors[1]!.rootPath = authors[0]!.rootPath;
      await authors[1]!.open();
    }
    await takeRandomSteps(seed, [
      [8, step((author) => author.edit())],
      [2, step((author) => author.undo())],
      [3, step((author) => author.save())],
      [2, step((author) => author.share())],
      [1, step((author) => author.crash())],
      [1, step((author) => author.save().then(() => author.open()))],
    ]);
    for (const author of [...authors, ...authors, ...authors]) {
      await author.save();
      await author.share(true);
      await author.open();
    }
    // The manifest and the maps may differ, because each author keeps the local version of their files in a conflict.
    const [adas, bens] = authors.map(({ bundle: { manifest: _, maps: __, ...records } }) => records);
    expect(adas).toEqual(bens);
    const copies = authors.flatMap((author) =>
      Array.from(author.copies, (file) => readFile(path.join(author.rootPath, file), "utf8")),
    );
    const there = textsIn([authors.map(({ bundle }) => bundle), await Promise.all(copies)]);
    // A message may also name a whole language or file.
    const isNamed = (text: string, file: string) =>
      [text, "Deutsch"].some((name) => told.includes(`"${name}" in ${file}`)) ||
      new RegExp(`(?<! in) ${file}`).test(told);
    const lost = [...texts].filter(
      ([text, file]) => !there.has(text) && !settled.has(text) && !isNamed(text, file),
    );
    expect(lost).toEqual([]);
  },
  STEPS * 1000,
);
