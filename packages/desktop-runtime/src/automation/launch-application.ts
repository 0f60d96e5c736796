import { type ChildProcess, spawn } from "node:child_process";
import type { Duplex } from "node:stream";
import { type Browser, type ConnectOverCDPTransport, chromium, type Page } from "playwright-core";
import {
  type ProtocolMessage,
  readZeroEndedMessages,
  writeZeroEndedMessage,
} from "../browser/protocol-connection";

export interface LaunchedApplication {
  page: Page;
  process: ChildProcess;
  /** Returns everything that the application has written to the terminal. */
  output(): string;
  /** Closes the window like a user and returns the exit code. */
  close(): Promise<number | null>;
  /** Kills the process immediately, like a power failure. */
  kill(): Promise<void>;
}

export interface LaunchOptions {
  /** The command that starts the desktop runtime, with the application's arguments. */
  command: string[];
  env?: NodeJS.ProcessEnv;
  /** Shows the window on the screen instead of running headless. */
  onScreen?: boolean;
  /** Runs the application in its own session, independent of the terminal that started it. */
  detached?: boolean;
}

/** Long enough for slow computers, so only a hung application can time out. */
const LONGEST_WAIT_MS = 120_000;

function pipeTransport(pipe: Duplex): ConnectOverCDPTransport {
  const transport: ConnectOverCDPTransport = {
    send: (message) => writeZeroEndedMessage(pipe, message as ProtocolMessage),
    close: () => pipe.destroy(),
  };
  // Playwright must finish each message before it gets the next one, so each is passed in a task of its own.
  readZeroEndedMessages(pipe, (message) => setImmediate(() => transport.onmessage?.(message)));
  pipe.on("error", () => pipe.destroy());
  pipe.on("close", () => transport.onclose?.());
  return transport;
}

async function firstPage(browser: Browser): Promise<Page> {
  const context = browser.contexts()[0];
  if (!context) throw new Error("The browser has no window.");
  context.setDefaultTimeout(LONGEST_WAIT_MS);
  return context.pages()[0] ?? context.waitForEvent("page");
}

/** Starts an application for a test, headless by default, and connects to its browser through a pipe. */
export async function launchApplication(options: LaunchOptions): Promise<LaunchedApplication> {
  const { command, env, onScreen = false, detached = false } = options;
  const [program = "", ...args] = command;
  const child = spawn(program, [...args, ...(onScreen ? [] : ["--headless"]), "--automation"], {
    env: { ...process.env, ...env },
    detached,
    stdio: ["ignore", "pipe", "pipe", "pipe"],
  });
  let output = "";
  for (const stream of [child.stdout, child.stderr]) {
    stream?.on("data", (chunk: Buffer) => {
      output += chunk.toString();
    });
  }
  const ended = new Promise<number | null>((resolve) => child.once("exit", (code) => resolve(code)));
  const joined = chromium.connectOverCDP(pipeTransport(child.stdio[3] as Duplex), {
    noDefaults: true,
    timeout: LONGEST_WAIT_MS,
  });
  const browser = await Promise.race([
    joined,
    ended.then((code) => {
      throw new Error(`The application ended with code ${code} before its window opened.\n${output}`);
    }),
  ]);
  const page = await firstPage(browser);
  return {
    page,
    process: child,
    output: () => output,
    async close() {
      await page.close({ runBeforeUnload: true }).catch(() => undefined);
      return ended;
    },
    async kill() {
      child.kill("SIGKILL");
      await ended;
    },
  };
}
