import { z } from "zod";

// Keeps schemas from compiling code: the page's security policy forbids it, and even the attempt is reported in the
// console. Schemas read this setting when they are created, so the page imports this file before any of them.
z.config({ jitless: true });
