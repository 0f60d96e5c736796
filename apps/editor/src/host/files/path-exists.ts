import { access } from "node:fs/promises";
import { succeeds } from "./succeeds";

export const pathExists = (filePath: string): Promise<boolean> => succeeds(access(filePath));
