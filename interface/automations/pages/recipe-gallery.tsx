import { useTranslation } from "../../base/i18n";
import { RdIcon } from "../../kit/rd-icon";
import { RdRow } from "../../kit/rows/rd-row";
import { type AutomationDraft, draftFromRule, EMPTY_AUTOMATION_DRAFT } from "../model/draft";
import type { AutomationNames } from "../model/options";
import { AUTOMATION_RECIPE_GOALS } from "../model/recipes";
import { savedRuleSentence } from "../wording/sentence";
import "./pages.css";

interface GalleryProps {
  names: AutomationNames;
  onPick: (draft: AutomationDraft) => void;
}

export function AutomationTemplateGallery({ names, onPick }: GalleryProps) {
  const { t } = useTranslation();
  return (
    <div className="recipes">
      <h2>{t("What do you want to automate?")}</h2>
      <p className="muted">
        {t("Pick a recipe and fill in the blanks, or build your own. You can change everything later.")}
      </p>
      <RdRow
        tall
        className="recipes__scratch"
        leading={<RdIcon name="plus" size="sm" />}
        title={t("Start from scratch")}
        sub={t("Choose what starts it and what it does, step by step.")}
        onOpen={() => onPick(EMPTY_AUTOMATION_DRAFT)}
      />
      <div className="recipes__goals">
        {AUTOMATION_RECIPE_GOALS.map(({ label, icon, recipes }) => (
          <section key={label} aria-label={t(label)}>
            <h3 className="rd-group__head">
              <RdIcon name={icon} size="sm" />
              {t(label)}
            </h3>
            {recipes().map((recipe) => (
              <RdRow
                key={recipe.name}
                tall
                title={recipe.name}
                sub={savedRuleSentence(recipe, names)}
                trailing={<RdIcon name="right" size="sm" />}
                onOpen={() => onPick(draftFromRule(recipe))}
              />
            ))}
          </section>
        ))}
      </div>
    </div>
  );
}
