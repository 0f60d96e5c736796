/*
 * Starts the built runtime with a small application and checks it from outside: requests, dialogs,
 * navigation, shortcuts, files and processes. Each test gets a new user data folder. `launch`
 * starts the runtime there and records it in `running`, so that `afterEach` can end it even if the
 * test fails. Tests of a failing start use `spawnSync` instead, which waits for the exit. The
 * runtime has to be built first, because `RUNTIME` points into `dist`.
 */
import { spawnSync } from "node:child_process";
import { readdirSync, readFileSync, readlinkSync } from "node:fs";
import { mkdir, mkdtemp, readdir, readFile, readlink, symlink, writeFile } from "node:fs/promises";
import { hostname, tmpdir } from "node:os";
import { basename, join } from "node:path";
import { pathToFileURL } from "node:url";
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { type LaunchedApplication, launchApplication } from "../src/automation/launch-application";
import { findBrowser } from "../src/browser/find-browser";

const RUNTIME = join(import.meta.dirname, "../dist/main.js");
const APPLICATION = join(import.meta.dirname, "application");
/** So long that only a hung test can time out. */
const TIMEOUT_MS = 120_000;

interface TestBridge {
  call(channel: string, ...args: unknown[]): Promise<unknown>;
}

let userData: string;
let running: LaunchedApplication[];

beforeEach(async () => {
  userData = await mkdtemp(join(tmpdir(), "runtime-user-"));
  running = [];
});

afterEach(async () => {
  // A process can't ignore SIGKILL, so this ends a hung runtime too. If the process has already
  // ended, `kill` just returns false.
  for (const application of running) application.process.kill("SIGKILL");
});

async function launch(env: NodeJS.ProcessEnv = {}): Promise<LaunchedApplication> {
  const command = [process.execPath, RUNTIME, APPLICATION, `--user-data-dir=${userData}`];
  const application = await launchApplication({ command, env });
  // Comes before the wait below, so that the application is also ended if its page never appears.
  running.push(application);
  await application.page.getByText("allowed").waitFor();
  return application;
}

/**
 * Calls a handler of the host from inside the page. `null` arguments become `undefined` on the
 * way, but a `null` within an object stays.
 */
function call({ page }: LaunchedApplication, channel: string, ...args: unknown[]): Promise<unknown> {
  return page.evaluate(
    ([name, values]) =>
      (window as unknown as { bridge: TestBridge }).bridge.call(
        name,
        ...values.map((value) => value ?? undefined),
      ),
    [channel, args] as const,
  );
}

/**
 * Blocks until the process ends, and returns its exit status and output. With the default folder,
 * it competes with the application that the test has launched.
 */
function startSecondCopy(folder = userData) {
  const args = [RUNTIME, APPLICATION, `--user-data-dir=${folder}`, "--headless"];
  return spawnSync(process.execPath, args, { encoding: "utf8", timeout: TIMEOUT_MS });
}

/**
 * Reads `/proc` once and follows the parent numbers downwards. If 10 started 11, and 11 started
 * 12, then `descendants(10)` is `[11, 12]`, without 10 itself.
 */
function descendants(pid: number): number[] {
  const parents = readdirSync("/proc").flatMap((name) => {
    if (!/^\d+$/.test(name)) return [];
    try {
      const status = readFileSync(`/proc/${name}/stat`, "utf8");
      // The program's name can contain spaces and parentheses, so the fields are split after the
      // last `)`. For `42 (my app) S 10`, they are `S` and `10`, and the second is the parent.
      return [{ pid: Number(name), parent: Number(status.slice(status.lastIndexOf(")") + 2).split(" ")[1]) }];
    } catch {
      // The process has ended since the folder was listed.
      return [];
    }
  });
  const below = (parent: number): number[] =>
    parents.filter((entry) => entry.parent === parent).flatMap((entry) => [entry.pid, ...below(entry.pid)]);
  return below(pid);
}

/** Lists the sockets that listen for connections, as reported by the system. */
function listeningSockets(): Set<string> {
  // The first line of each table contains the headings.
  const lines = ["tcp", "tcp6"].flatMap((kind) =>
    readFileSync(`/proc/net/${kind}`, "utf8").trim().split("\n").slice(1),
  );
  const fields = lines.map((line) => line.trim().split(/\s+/));
  // Field 3 is the state, where `0A` means listening, and field 9 is the inode. `socket:[inode]`
  // is how the links in `/proc/<pid>/fd` name a socket, so the result can be compared with
  // `openFiles`.
  return new Set(fields.filter((field) => field[3] === "0A").map((field) => `socket:[${field[9]}]`));
}

/**
 * Returns what the open file descriptors of a process point to, or an empty list if the process
 * has ended.
 */
function openFiles(pid: number): string[] {
  try {
    return readdirSync(`/proc/${pid}/fd`).map((fd) => readlinkSync(`/proc/${pid}/fd/${fd}`));
  } catch {
    return [];
  }
}

describe("requests over the bridge", () => {
  test("transfer values of any size, and error messages", async () => {
    const application = await launch();
    // Both missing values leave the page as `undefined` and come back as `null` in the list.
    expect(await call(application, "echo", { a: [1, "ä"] }, undefined, null)).toEqual([
      { a: [1, "ä"] },
      null,
      null,
    ]);
    expect(await call(application, "nothing")).toBeUndefined();
    await expect(call(application, "fail")).rejects.toThrow("The <number> is too large.");
    await expect(call(application, "unknown")).rejects.toThrow("unknown");

    const order = await application.page.evaluate(async () => {
      const { bridge } = window as unknown as { bridge: TestBridge };
      const text = (await bridge.call("text", 3_000_000)) as string;
      const arrivals: unknown[] = [];
      const remember = (value: unknown) => arrivals.push(value);
      // Sends both requests without waiting in between. If the short one overtook the long one,
      // the lengths would arrive as 1 and 3,000,000.
      await Promise.all([
        bridge.call("length", text).then(remember),
        bridge.call("length", "b").then(remember),
      ]);
      return [text === "ä".repeat(3_000_000), ...arrivals];
    });
    expect(order).toEqual([true, 3_000_000, 1]);

    const returned = await application.page.evaluate(async () => {
      const { bridge } = window as unknown as { bridge: TestBridge };
      // Tries a short and a long array, with 24 and 600,000 bytes. The cells go from -1 to 7, so a
      // lost sign would show.
      const echoes = [12, 300_000].map(async (length) => {
        const cells = Int16Array.from({ length }, (_, index) => (index % 9) - 1);
        const [{ map }] = (await bridge.call("echo", { map: { cells } })) as [{ map: { cells: Int16Array } }];
        return map.cells instanceof Int16Array && String(map.cells) === String(cells);
      });
      return Promise.all(echoes);
    });
    expect(returned).toEqual([true, true]);

    const records = await application.page.evaluate(async () => {
      const { bridge } = window as unknown as { bridge: TestBridge };
      const clips = Array.from({ length: 20_000 }, (_, id) => ({ id, name: "ä".repeat(400) }));
      const cells = new Int32Array(2_000_000).fill(7);
      // Compares in the page, so that just a boolean goes back to the test instead of many
      // megabytes. The expected value is in a list because `echo` returns its list of arguments.
      return (
        JSON.stringify(await bridge.call("echo", { clips, cells })) === JSON.stringify([{ clips, cells }])
      );
    });
    expect(records).toBe(true);
  });

  test("still arrive in order and without gaps when the page closes", async () => {
    const application = await launch();
    await application.page.evaluate(() => {
      const { bridge } = window as unknown as { bridge: TestBridge };
      void bridge.call("note", "a".repeat(5_000_000));
      // Sends more while the page is already closing, when nothing can wait for the answers any
      // more.
      addEventListener("beforeunload", () => {
        void bridge.call("note", "ä".repeat(3_000_000));
        void bridge.call("note", new Int32Array(2_000_000));
      });
    });
    expect(await application.close()).toBe(0);
    // A lost piece would change a length, and a request that overtakes another would swap the
    // lines.
    expect(application.output()).toBe("noted 5000000\nnoted 3000000\nnoted 2000000\n");
  });

  test("are the page's only way to the host", async () => {
    const application = await launch();
    const names = await application.page.evaluate(() => Object.getOwnPropertyNames(window));
    expect(names).toContain("bridge");
    expect(names).not.toContain("require");
    expect(names).not.toContain("__desktopRuntimeSend");
    expect(await call(application, "paths")).toEqual([userData, "1.2.3", false]);
  });
});

test.runIf(process.platform === "linux")(
  "a browser from a snap has its profile in the snap's folder, and a lock with the computer's former name is ignored",
  async () => {
    const snap = join(userData, "snap");
    // Stands in for the browser of a snap: a script that passes its arguments to the real browser.
    // With `exec`, the browser replaces the shell instead of running below it.
    await writeFile(snap, `#!/bin/sh\nexec "${findBrowser()}" "$@"\n`, { mode: 0o755 });
    const profile = join(userData, "snap-home/snap/chromium/common", basename(userData));
    await mkdir(profile, { recursive: true });
    // The browser's lock is a link to the computer's name and a process number. This one names a
    // different computer.
    await symlink("former-name-1", join(profile, "SingletonLock"));
    await launch({ HALVANE_BROWSER: snap, HOME: join(userData, "snap-home") });
    // The link now contains the current computer's name, so the browser has started with this
    // profile and replaced the lock.
    expect(await readlink(join(profile, "SingletonLock"))).toMatch(`${hostname()}-`);
  },
);

test("a file dialog passes its texts unchanged to the system's program", async () => {
  // Writes each argument on a line of its own into a file beside the script, then prints two paths
  // with the control character 31 (octal 037) between them. The first path contains a space and a
  // `|`, so splitting at either would break it.
  const program = '#!/bin/sh\nprintf "%s\\n" "$@" > "$(dirname "$0")/arguments"\nprintf "/a b|c\\037/d\\n"\n';
  await writeFile(join(userData, "zenity"), program, { mode: 0o755 });
  // The folder comes first in `PATH`, so this script is found before an installed `zenity`.
  const application = await launch({ PATH: `${userData}:${process.env.PATH}` });
  const options = {
    title: 'Open "$(touch x)"',
    defaultPath: "/my games",
    properties: ["openFile", "multiSelections"],
    filters: [{ name: "Pictures", extensions: ["png", "jpg"] }],
  };
  expect(await call(application, "choose", options)).toEqual({
    canceled: false,
    filePaths: ["/a b|c", "/d"],
  });
  const given = (await readFile(join(userData, "arguments"), "utf8")).split("\n");
  // If a shell evaluated the title, `$(touch x)` would be replaced with the command's output.
  expect(given).toContain('--title=Open "$(touch x)"');
  expect(given).toContain("--filename=/my games/");
  // The pattern spells out both cases of each letter, so `PNG` matches as well as `png`.
  expect(given).toContain("--file-filter=Pictures | *.[pP][nN][gG] *.[jJ][pP][gG]");
});

test("the host can refuse navigation, and new windows are always blocked", async () => {
  const { page } = await launch();
  await page.getByText("new window").click();
  await page.getByText("refused").click();
  expect(await page.evaluate(() => window.open("other.html"))).toBeNull();
  await page.evaluate(() => history.back());
  // The reload can destroy the context in which `evaluate` is still waiting, so its rejection is
  // ignored.
  await page.evaluate(() => location.reload()).catch(() => undefined);
  await page.getByText("allowed").waitFor();
  expect(await page.evaluate(() => matchMedia("(prefers-color-scheme: dark)").matches)).toBe(true);
  await page.getByText("allowed").click();
  await vi.waitFor(async () => expect(await page.title()).toBe("Allowed"), TIMEOUT_MS);
  // Neither the click on "new window" nor `window.open` has created a second page.
  expect(page.context().pages()).toHaveLength(1);
});

/**
 * The modifiers are bits of the DevTools protocol's key events: 1 is Alt or Option, 2 is Control,
 * and 4 is Command.
 */
const CONTROL = 2;
const COMMAND = 4;
const OPTION = 1;

test("browser shortcuts are blocked, even with other alphabets and on a Mac", async () => {
  const { page } = await launch();
  await page.evaluate(() => {
    // Adds a key to the title if its event has already been prevented when it arrives here, so the
    // title lists the blocked keys.
    addEventListener("keydown", ({ key, defaultPrevented }) => {
      if (defaultPrevented) document.title += ` ${key}`;
    });
    document.title = "";
  });
  const keyboard = await page.context().newCDPSession(page);
  // Takes the character, the physical key and the key code separately, so that a test can imitate
  // any keyboard layout.
  const press = async (key: string, code: string, windowsVirtualKeyCode: number, modifiers: number) => {
    const event = { key, code, windowsVirtualKeyCode, modifiers };
    await keyboard.send("Input.dispatchKeyEvent", { type: "rawKeyDown", ...event });
    await keyboard.send("Input.dispatchKeyEvent", { type: "keyUp", ...event });
  };
  for (const [key, code, windowsVirtualKeyCode] of [
    ["r", "KeyR", 82],
    ["к", "KeyR", 82],
    ["ς", "KeyW", 87],
    ["'", "KeyW", 87],
    ["z", "KeyW", 90],
    ["F4", "F4", 115],
    ["F5", "F5", 116],
    ["BrowserRefresh", "BrowserRefresh", 168],
  ] as const) {
    await press(key, code, windowsVirtualKeyCode, CONTROL);
  }
  // `z` is missing although it was typed with the physical W key: its key code is 90, so it counts
  // as Control+Z and reaches the page. The browser strips the space at the start of the title.
  expect(await page.title()).toBe("r к ς ' F4 F5 BrowserRefresh");

  // Makes the page report a Mac as its platform. Of the four shortcuts below, just Command+R is
  // blocked there, and the others stay available to the page.
  await keyboard.send("Emulation.setUserAgentOverride", { userAgent: "", platform: "MacIntel" });
  await page.evaluate(() => {
    document.title = "";
  });
  await press("k", "KeyK", 75, CONTROL);
  await press("ArrowLeft", "ArrowLeft", 37, OPTION);
  await press("h", "KeyH", 72, COMMAND);
  await press("r", "KeyR", 82, COMMAND);
  expect(await page.title()).toBe("r");
});

test("a page can fetch files without using disk space", async () => {
  const { page } = await launch();
  const large = join(userData, "large");
  await writeFile(large, Buffer.alloc(8 * 1024 * 1024));
  const read = page.evaluate(
    async (address) => (await (await fetch(address)).arrayBuffer()).byteLength,
    pathToFileURL(large).href,
  );
  expect(await read).toBe(8 * 1024 * 1024);
  const stored = await readdir(userData, { recursive: true });
  // A file in a folder below `blob_storage` would mean that the browser has written the fetched
  // content to the disk.
  expect(stored.filter((name) => /blob_storage\/.+\//.test(name))).toEqual([]);
  expect(await page.evaluate(async () => (await fetch("allowed.html")).text())).toContain("Allowed");
  const missing = page.evaluate(() => fetch("missing.html").then((response) => response.status));
  // A missing file makes `fetch` itself fail, as with a network error, so there is no response
  // with a status.
  await expect(missing).rejects.toThrow("Failed to fetch");
});

describe("the process", () => {
  test.runIf(process.platform === "linux")("opens no port", async () => {
    const application = await launch();
    const pid = application.process.pid as number;
    const listening = listeningSockets();
    const processes = [pid, ...descendants(pid)];
    // Makes sure that the browser's processes were found. With an empty list, the next check would
    // pass without testing anything.
    expect(processes.length).toBeGreaterThan(2);
    // Compares by inode, so listening sockets of other programs on the computer don't matter.
    expect(processes.flatMap(openFiles).filter((file) => listening.has(file))).toEqual([]);
  });

  test("rejects a second instance with a one-line message if the application hasn't requested the single-instance lock", async () => {
    const application = await launch();
    const second = startSecondCopy();
    expect(second.status).toBe(1);
    // Compares the complete list of lines, so a stack trace after the message would fail the test.
    expect(second.stderr.trim().split("\n")).toEqual([expect.stringContaining("already open")]);
    expect(await application.close()).toBe(0);
  });

  test("reports a user data folder that can't be created", async () => {
    const file = join(userData, "file");
    await writeFile(file, "");
    // No folder can be created below a regular file.
    const { status, stderr } = startSecondCopy(join(file, "folder"));
    expect(status).toBe(1);
    expect(stderr.trim().split("\n")).toEqual([expect.stringContaining(join(file, "folder"))]);
  });

  test.runIf(process.platform === "linux")("shows in a window why it can't start", async () => {
    const program = '#!/bin/sh\nprintf "%s\\n" "$@" > "$(dirname "$0")/arguments"\n';
    await writeFile(join(userData, "zenity"), program, { mode: 0o755 });
    // The browser setting points to a folder, which can't be started as a program.
    const env = { ...process.env, PATH: `${userData}:${process.env.PATH}`, HALVANE_BROWSER: userData };
    // Leaves out `--headless`, unlike `startSecondCopy`, because the message should appear in a
    // window.
    const { status } = spawnSync(process.execPath, [RUNTIME, APPLICATION], { env, timeout: TIMEOUT_MS });
    expect(status).toBe(1);
    // Returns an empty text while the file doesn't exist yet, so that the wait below tries again.
    const shown = () => readFile(join(userData, "arguments"), "utf8").catch(() => "");
    await vi.waitFor(async () => expect(await shown()).toContain("--text=No browser was found."), TIMEOUT_MS);
  });

  test.runIf(process.platform === "linux")(
    "ends with its browser, and the browser ends with it",
    async () => {
      const first = await launch();
      // Listens before the processes are killed, so that the exit can't be missed.
      const ended = new Promise((resolve) => first.process.once("exit", resolve));
      for (const pid of descendants(first.process.pid as number)) {
        try {
          process.kill(pid, "SIGKILL");
        } catch {
          // Some processes have already ended with their parent.
        }
      }
      expect(await ended).toBe(0);

      const second = await launch();
      // Must be listed before the kill. Processes that outlive their parent get a new one, and
      // `descendants` would no longer find them.
      const browsers = descendants(second.process.pid as number);
      await second.kill();
      // The browser's processes may need a moment to end. One that has ended has no open files, so
      // the list becomes empty.
      await vi.waitFor(
        () => expect(browsers.filter((pid) => openFiles(pid).length > 0)).toEqual([]),
        TIMEOUT_MS,
      );
    },
  );
});
