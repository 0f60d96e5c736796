import type { BigIntStats } from "node:fs";
import path from "node:path";

type FileSystem = typeof import("node:fs/promises");

/** A folder's entries when it was last flushed. */
type Names = Map<string, { kind: "folder" | "file"; id: string; writtenAtMs: bigint }>;

interface FlushedState {
  folders: Map<string, Names>;
  contents: Map<string, Buffer>;
}

/**
 * Simulates a power cut, after which only flushed data is still on the disk. Files with unflushed content are empty,
 * and files whose folder wasn't flushed are missing.
 *
 * Real disks usually keep more. To simulate a power cut on one (Linux, as root), shut down its file system without
 * writing its cache:
 *
 *   truncate -s 1G disk.img && mkfs.ext4 -q disk.img && mkdir disk && mount -o loop disk.img disk
 *   # create, import and save in disk/, then at once:
 *   python3 -c 'import fcntl, os, struct; fcntl.ioctl(os.open("disk", 0), 0x8004587D, struct.pack("I", 2))'
 *   umount disk && mount -o loop disk.img disk    # and open the project and its newest backup
 */
export class PowerCut {
  readonly #files: FileSystem;
  #flushed: FlushedState = { folders: new Map(), contents: new Map() };
  /**
   * The states after each flush of a folder, while `momentsOf` records them. Flushing only a file's content changes
   * little, so those states are left out.
   */
  #moments: FlushedState[] | undefined;

  constructor(files: FileSystem) {
    this.#files = files;
  }

  /** Returns the file system functions for the program under test. */
  watched(): FileSystem {
    const open: FileSystem["open"] = async (filePath, ...options) => {
      const handle = await this.#files.open(filePath, ...options);
      const sync = handle.sync.bind(handle);
      handle.sync = async () => {
        await this.#remember(String(filePath), await handle.stat({ bigint: true }));
        await sync();
      };
      return handle;
    };
    return { ...this.#files, open };
  }

  /** Returns the states that a power cut at each moment of the work would leave. */
  async momentsOf(work: () => Promise<unknown>): Promise<FlushedState[]> {
    this.#moments = [];
    await work();
    const moments = this.#moments;
    this.#moments = undefined;
    return moments;
  }

  /** Writes a folder's state after the power cut to another path. */
  async restore(folder: string, target: string, { folders, contents } = this.#flushed): Promise<void> {
    const restoreFolder = async (id: string, place: string): Promise<void> => {
      await this.#files.mkdir(place, { recursive: true });
      for (const [name, entry] of folders.get(id) ?? []) {
        const inside = path.join(place, name);
        if (entry.kind === "folder") {
          await restoreFolder(entry.id, inside);
          continue;
        }
        await this.#files.writeFile(inside, contents.get(entry.id) ?? "");
        const writtenAt = new Date(Number(entry.writtenAtMs));
        await this.#files.utimes(inside, writtenAt, writtenAt);
      }
    };
    await restoreFolder(folderId(await this.#look(folder)), target);
  }

  async #remember(place: string, found: BigIntStats): Promise<void> {
    const { folders, contents } = this.#flushed;
    if (!found.isDirectory()) {
      contents.set(fileId(found), await this.#files.readFile(place));
      return;
    }
    folders.set(folderId(found), await this.#namesIn(place));
    this.#moments?.push({ folders: new Map(folders), contents: new Map(contents) });
  }

  async #namesIn(folder: string): Promise<Names> {
    const names: Names = new Map();
    for (const name of await this.#files.readdir(folder)) {
      // Skips files that have been deleted since the folder was listed.
      const found = await this.#look(path.join(folder, name)).catch(() => undefined);
      if (!found) continue;
      const { mtimeMs: writtenAtMs } = found;
      if (found.isDirectory()) names.set(name, { kind: "folder", id: folderId(found), writtenAtMs });
      else names.set(name, { kind: "file", id: fileId(found), writtenAtMs });
    }
    return names;
  }

  #look(place: string): Promise<BigIntStats> {
    return this.#files.lstat(place, { bigint: true });
  }
}

/** Includes the creation time, because file systems reuse the inode numbers of deleted folders. */
const folderId = ({ ino, birthtimeNs }: BigIntStats) => `${ino} ${birthtimeNs}`;
/** Includes the time of the last change, so that flushed old content doesn't count as the new content. */
const fileId = ({ ino, birthtimeNs, mtimeNs }: BigIntStats) => `${ino} ${birthtimeNs} ${mtimeNs}`;
