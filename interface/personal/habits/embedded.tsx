import type { Habit } from "@shared/productivity/habits";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import { PersonalPageShell } from "../../kit/library/personal-page-shell";
import { useItemDialog } from "../library/item-dialog";
import { HabitsPageBody } from "./body";
import { HabitsProvider } from "./provider";

/** A team's habits, shown on its work tab. */
export const EmbeddedHabits = ({ scope }: { scope: ProductivityScope }) => (
  <HabitsProvider scope={scope}>
    <PersonalPageShell embedded>
      <HabitsPageBody embedded dialog={useItemDialog<Habit>(scope)} />
    </PersonalPageShell>
  </HabitsProvider>
);
