import type { Routine } from "@shared/productivity/routines";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import { PersonalPageShell } from "../../kit/library/personal-page-shell";
import { useItemDialog } from "../library/item-dialog";
import { RoutinesPageBody } from "./body";
import { RoutinesProvider } from "./provider";

/** A team's routines, shown on its work tab. */
export const EmbeddedRoutines = ({ scope }: { scope: ProductivityScope }) => (
  <RoutinesProvider scope={scope}>
    <PersonalPageShell embedded pageModifier="split-page">
      <RoutinesPageBody embedded dialog={useItemDialog<Routine>(scope)} />
    </PersonalPageShell>
  </RoutinesProvider>
);
