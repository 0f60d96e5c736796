import { ActorSchema } from "@halvane/shared/model/actors";
import { BattleAnimationSchema } from "@halvane/shared/model/battle-animations";
import { ElementDefinitionSchema } from "@halvane/shared/model/elements";
import { EnemySchema } from "@halvane/shared/model/enemies";
import { PartyFormationSchema } from "@halvane/shared/model/formations";
import { ItemSchema } from "@halvane/shared/model/items";
import { QuestSchema } from "@halvane/shared/model/quests";
import { SkillSchema } from "@halvane/shared/model/skills";
import { StatusEffectSchema } from "@halvane/shared/model/status-effects";
import { SwitchDefinitionSchema } from "@halvane/shared/model/switches";
import { EnemyTroopSchema } from "@halvane/shared/model/troops";
import { VariableDefinitionSchema } from "@halvane/shared/model/variables";
import type { DatabaseList, RecordOf } from "@halvane/shared/rules/new-database-records";
import type { ComponentType } from "react";
import type { z } from "zod";
import { ActorForm } from "./actors/actor-form";
import { BattleAnimationForm } from "./animations/battle-animation-form";
import { EnemyForm } from "./enemies/enemy-form";
import type { RecordForm } from "./fields/record-form";
import { ItemForm } from "./items/item-form";
import { ElementForm } from "./kinds/element-form";
import { FormationForm } from "./kinds/formation-form";
import { StatusForm } from "./kinds/status-form";
import { SwitchForm } from "./kinds/switch-form";
import { TroopForm } from "./kinds/troop-form";
import { VariableForm } from "./kinds/variable-form";
import { QuestForm } from "./quests/quest-form";
import { SkillForm } from "./skills/skill-form";

interface Kind<Entry> {
  schema: z.ZodType<Entry>;
  Form: ComponentType<RecordForm<Entry>>;
}

export const RECORD_KINDS: { [List in DatabaseList]: Kind<RecordOf<List>> } = {
  actors: { schema: ActorSchema, Form: ActorForm },
  enemies: { schema: EnemySchema, Form: EnemyForm },
  troops: { schema: EnemyTroopSchema, Form: TroopForm },
  skills: { schema: SkillSchema, Form: SkillForm },
  items: { schema: ItemSchema, Form: ItemForm },
  statusEffects: { schema: StatusEffectSchema, Form: StatusForm },
  battleAnimations: { schema: BattleAnimationSchema, Form: BattleAnimationForm },
  elements: { schema: ElementDefinitionSchema, Form: ElementForm },
  formations: { schema: PartyFormationSchema, Form: FormationForm },
  quests: { schema: QuestSchema, Form: QuestForm },
  switches: { schema: SwitchDefinitionSchema, Form: SwitchForm },
  variables: { schema: VariableDefinitionSchema, Form: VariableForm },
};
