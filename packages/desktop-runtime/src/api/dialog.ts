/*
 * Shows the system's file dialog by running an external program and reading the chosen paths from
 * its output. `dialogCall` picks the program for the platform, and one function per program
 * translates the same options into its arguments. `chosenPaths` then turns the exit code and
 * output into a list, and an empty list counts as canceled. If an environment variable names an
 * answer file, no dialog opens and the paths come from that file.
 */
import { readFile, rm } from "node:fs/promises";
import { join } from "node:path";
import { findOnSearchPath } from "../search-path";
import { type ProgramAnswer, runProgram } from "./run-program";

export interface OpenDialogOptions {
  title?: string;
  /** The folder that the dialog shows first. */
  defaultPath?: string;
  /**
   * Only `openDirectory` and `multiSelections` have an effect.
   */
  properties?: string[];
  /**
   * Extensions have no leading dot, because the patterns add `*.` themselves.
   */
  filters?: { name: string; extensions: string[] }[];
}

export interface OpenDialogResult {
  canceled: boolean;
  filePaths: string[];
}

interface DialogCall {
  program: string;
  args: string[];
}

/** Separates the paths in zenity's output. Line breaks and "|" can be part of a file name. */
const SEPARATOR = "\u001f";

function zenityArguments(options: OpenDialogOptions): string[] {
  const properties = options.properties ?? [];
  const args = ["--file-selection", `--separator=${SEPARATOR}`];
  if (options.title) args.push(`--title=${options.title}`);
  // Without the trailing "/", zenity opens the parent folder and selects this one.
  if (options.defaultPath) args.push(`--filename=${join(options.defaultPath, "/")}`);
  if (properties.includes("openDirectory")) args.push("--directory");
  if (properties.includes("multiSelections")) args.push("--multiple");
  for (const { name, extensions } of options.filters ?? []) {
    args.push(
      `--file-filter=${name} | ${extensions.map((extension) => `*.${inAnyCase(extension)}`).join(" ")}`,
    );
  }
  return args;
}

/** Makes a pattern for uppercase and lowercase letters, because zenity's filters are case-sensitive. */
function inAnyCase(extension: string): string {
  // For example, `mp3` becomes `[mM][pP]3`: digits stay as they are.
  return extension.replace(/[a-z]/gi, (letter) => `[${letter.toLowerCase()}${letter.toUpperCase()}]`);
}

function kdialogArguments(options: OpenDialogOptions): string[] {
  const properties = options.properties ?? [];
  // The start folder is positional and comes before the filter, so it needs a value even without a
  // default path.
  const start = options.defaultPath ?? ".";
  const args = options.title ? ["--title", options.title] : [];
  // Filters and multiple selection don't apply to folders here.
  if (properties.includes("openDirectory")) return [...args, "--getexistingdirectory", start];
  // One filter per line, for example `Images (*.png *.jpg)`.
  const filter = (options.filters ?? [])
    .map(({ name, extensions }) => `${name} (${extensions.map((extension) => `*.${extension}`).join(" ")})`)
    .join("\n");
  // `--separate-output` puts each path on its own line, which `chosenPaths` relies on.
  const several = properties.includes("multiSelections") ? ["--multiple", "--separate-output"] : [];
  return [...args, ...several, "--getopenfilename", start, filter];
}

/** Texts are passed as arguments and never inserted into the script, which prevents code injection. */
const MACOS_SCRIPT = `on run argv
  -- Otherwise the dialog can open behind the window.
  try
    tell me to activate
  end try
  set chosen to {}
  if item 1 of argv is "folder" then
    set chosen to {choose folder with prompt item 2 of argv}
  else if item 1 of argv is "files" then
    set chosen to choose file with prompt item 2 of argv of type (items 3 thru -1 of argv) with multiple selections allowed
  else
    set chosen to {choose file with prompt item 2 of argv of type (items 3 thru -1 of argv)}
  end if
  set answer to ""
  repeat with one in chosen
    set answer to answer & POSIX path of one & (ASCII character 31)
  end repeat
  return answer
end run`;

/**
 * The script reads its arguments by position: the kind, the prompt, then one or more file types.
 * It takes a single list of types, so all filters are merged and their names are dropped.
 */
function macosArguments(options: OpenDialogOptions): string[] {
  const properties = options.properties ?? [];
  const several = properties.includes("multiSelections") ? "files" : "file";
  // A folder choice wins over `multiSelections`, so it returns one folder at most.
  const kind = properties.includes("openDirectory") ? "folder" : several;
  const extensions = (options.filters ?? []).flatMap((filter) => filter.extensions);
  return [
    "-e",
    MACOS_SCRIPT,
    kind,
    options.title ?? "",
    ...(extensions.length > 0 ? extensions : ["public.item"]),
  ];
}

/**
 * The parameters are positional and must match the order of `texts` in `windowsArguments`. The
 * output is set to UTF-8 because `runProgram` decodes it that way, and character 31 is
 * `SEPARATOR`. A canceled dialog exits with 1, which `chosenPaths` turns into an empty list.
 */
const WINDOWS_SCRIPT = `& {
  param($kind, $title, $filter)
  [Console]::OutputEncoding = [Text.Encoding]::UTF8
  Add-Type -AssemblyName System.Windows.Forms
  if ($kind -eq 'folder') {
    $dialog = New-Object System.Windows.Forms.FolderBrowserDialog
    $dialog.Description = $title
  } else {
    $dialog = New-Object System.Windows.Forms.OpenFileDialog
    $dialog.Title = $title
    $dialog.Filter = $filter
    $dialog.Multiselect = $kind -eq 'files'
  }
  # Without a topmost owner, the dialog would open behind the window.
  $owner = New-Object System.Windows.Forms.Form -Property @{ TopMost = $true }
  if ($dialog.ShowDialog($owner) -ne 'OK') { exit 1 }
  $chosen = if ($kind -eq 'folder') { @($dialog.SelectedPath) } else { $dialog.FileNames }
  [Console]::Write($chosen -join [char]31)
}`;

/**
 * Makes a single-quoted PowerShell literal, in which a quote is written twice: `Editor's file`
 * becomes `'Editor''s file'`. PowerShell also accepts the typographic single quotes as delimiters,
 * so these are doubled too.
 */
function quoteForPowerShell(text: string): string {
  return `'${text.replace(/['\u2018\u2019\u201a\u201b]/g, "$&$&")}'`;
}

function windowsArguments(options: OpenDialogOptions): string[] {
  const properties = options.properties ?? [];
  const several = properties.includes("multiSelections") ? "files" : "file";
  const kind = properties.includes("openDirectory") ? "folder" : several;
  // Names and patterns alternate, for example `Images|*.png;*.jpg|Text|*.txt`.
  const filter = (options.filters ?? [])
    .map(({ name, extensions }) => `${name}|${extensions.map((extension) => `*.${extension}`).join(";")}`)
    .join("|");
  const texts = [kind, options.title ?? "", filter].map(quoteForPowerShell).join(" ");
  // `-EncodedCommand` expects Base64 of UTF-16LE text. The result contains no spaces or quotes,
  // which matters because `runProgram` doesn't quote arguments on Windows.
  const encoded = Buffer.from(`${WINDOWS_SCRIPT} ${texts}`, "utf16le").toString("base64");
  return ["-NoProfile", "-STA", "-EncodedCommand", encoded];
}

/**
 * On other systems than macOS and Windows, zenity is preferred if both programs are installed.
 */
function dialogCall(options: OpenDialogOptions): DialogCall {
  if (process.platform === "darwin") return { program: "osascript", args: macosArguments(options) };
  if (process.platform === "win32") return { program: "powershell.exe", args: windowsArguments(options) };
  if (findOnSearchPath("zenity")) return { program: "zenity", args: zenityArguments(options) };
  if (findOnSearchPath("kdialog")) return { program: "kdialog", args: kdialogArguments(options) };
  throw new Error("No file dialog can be shown. Install the program zenity, then try again.");
}

/** kdialog can only separate paths with line breaks. */
function chosenPaths({ code, output }: ProgramAnswer, program: string): string[] {
  // Covers a canceled dialog, but also a program that fails after it has started. One that can't
  // be started rejects in `runProgram` instead.
  if (code !== 0) return [];
  const separator = program === "kdialog" ? "\n" : SEPARATOR;
  // Removes only the final line break, because others can belong to a file name. The macOS script
  // ends every path with the separator, so `/a␟/b␟` would leave an empty third item without the
  // filter.
  return output
    .replace(/\r?\n$/, "")
    .split(separator)
    .filter((path) => path !== "");
}

async function askUser(options: OpenDialogOptions): Promise<string[]> {
  const { program, args } = dialogCall(options);
  return chosenPaths(await runProgram(program, args), program);
}

/**
 * Reads the chosen paths from a file that a test has written, then deletes the file. On some systems, tests can't
 * replace the dialog in any other way.
 */
async function takeAnswer(file: string): Promise<string[]> {
  // A missing file counts as a canceled dialog.
  const output = await readFile(file, "utf8").catch(() => "");
  // Each answer is used once: without a new file, the next call is canceled.
  await rm(file, { force: true });
  // Any name other than `kdialog` selects `SEPARATOR`, so the file must use that character between
  // paths.
  return chosenPaths({ code: 0, output }, "");
}

export const dialog = {
  async showOpenDialog(
    ...args: [OpenDialogOptions] | [object, OpenDialogOptions]
  ): Promise<OpenDialogResult> {
    // Read on each call, so the variable can be set while the application runs.
    const { HALVANE_DIALOG_ANSWER } = process.env;
    // The options come last, whether or not a window is passed before them. The window itself is
    // ignored.
    const filePaths = await (HALVANE_DIALOG_ANSWER
      ? takeAnswer(HALVANE_DIALOG_ANSWER)
      : askUser(args.at(-1) as OpenDialogOptions));
    return { canceled: filePaths.length === 0, filePaths };
  },
};
