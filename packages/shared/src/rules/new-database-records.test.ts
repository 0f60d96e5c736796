/*
 * Creates records of every database list in the small project and checks that they pass
 * validation, don't share nested data and pick suitable existing assets and skills. The cases
 * change the project between calls, because the defaults depend on what it contains at that
 * moment.
 */
import { expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import { validateProject } from "../validation/validate-project";
import { appendEntry, createEntry, type DatabaseList } from "./new-database-records";
import { defaultStats } from "./starting-stats";

/**
 * Taken from the fixture's keys, so a list added there is tested without a change here.
 */
const LISTS = Object.keys(createSmallProject().database).filter(
  (list) => list !== "schemaVersion",
) as DatabaseList[];

it("creates valid records, except for fields that only the author can choose", () => {
  const project = createSmallProject();
  // Gives the new battle animation a sheet that can be found by its role.
  project.assets.find(({ type }) => type === "image")!.metadata.role = "effect";
  const { enemies } = project.database;
  // The enemies are removed only while the troop is created, to see its member without an enemy.
  // They must be back before the loop, so that the appended troop refers to an existing one.
  project.database.enemies = [];
  const troop = createEntry("troops", project);
  project.database.enemies = enemies;
  expect(troop.members).toEqual([{ enemyId: "", x: 0, y: 0 }]);
  for (const list of LISTS) appendEntry(project, list, createEntry(list, project));
  const errors = () => validateProject(project).filter(({ severity }) => severity === "error");
  // The one remaining error comes from the new quest, whose objective still has the placeholder
  // target.
  expect(errors().map(({ message }) => message)).toEqual(['Map event "event-id" does not exist.']);
});

it("never shares lists or tables between new records", () => {
  const project = createSmallProject();
  const [first, second] = [createEntry("actors", project), createEntry("actors", project)];
  first.stats.maxHp = 1;
  // The factory sets no experience curve, so the base of 30 comes from the schema. Each record
  // must get its own curve, or this write would reach the second one.
  first.experienceCurve.base = 1;
  expect(second).toMatchObject({ stats: defaultStats, experienceCurve: { base: 30 } });
  expect(first.id).not.toBe(second.id);
  expect(createEntry("enemies", project).stats).toEqual({ ...defaultStats, maxHp: 50, maxMp: 0 });
});

it("uses an effect sheet for a new animation, and the first enemy's skills for a new enemy", () => {
  const project = createSmallProject();
  const sheet = (id: string, role: "effect" | "projectile", category: "animations" | "sprites") => ({
    ...project.assets[0]!,
    id,
    category,
    metadata: { role },
  });
  const firstSheet = () => createEntry("battleAnimations", project).frames[0]!.assetId;
  // The role counts before the category and the position: "burst" is second and a sprite, but is
  // chosen. Once it's removed, "arrow" is found by its category, and then nothing is left.
  project.assets = [sheet("arrow", "projectile", "animations"), sheet("burst", "effect", "sprites")];
  expect(firstSheet()).toBe("burst");
  project.assets.pop();
  expect(firstSheet()).toBe("arrow");
  project.assets.pop();
  expect(firstSheet()).toBe("");
  const [first] = project.database.enemies;
  first!.skillIds = ["skill-bite"];
  expect(createEntry("enemies", project).skillIds).toEqual(["skill-bite"]);
  // Without enemies, the project's first skill is used, and without skills, the placeholder id.
  project.database.enemies = [];
  expect(createEntry("enemies", project).skillIds).toEqual([project.database.skills[0]!.id]);
  project.database.skills = [];
  expect(createEntry("enemies", project).skillIds).toEqual(["skill-missing"]);
});
