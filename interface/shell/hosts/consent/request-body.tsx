/*
 * Renders what the consent dialog shows while a request loads and once it is ready. The ready body
 * names the app, then lists the access it asks for and the teams it can be connected to. The
 * components hold no decision themselves: the selection and the errors come in through `state`,
 * and a click on a team goes out through `onToggleTeam`. The only local state is the search text
 * of the team list.
 */
import {
  describeOAuthScopes,
  getOAuthTeamIneligibleCopy,
  OAUTH_MAX_APPROVED_TEAMS,
  type OAuthClientPublic,
  type OAuthRequest,
  partitionOAuthTeams,
} from "@shared/integrations/outside-apps";
import { useState } from "react";
import { bringIntoView } from "../../../base/bring-into-view";
import { useTranslation } from "../../../base/i18n";
import { SquareAvatar } from "../../../kit/avatar";
import { Checkbox } from "../../../kit/fields/checkbox";
import { FormAlert } from "../../../kit/fields/form-alert";
import { filterByQuery, shouldShowListSearch } from "../../../kit/fields/list-search";
import { ListSearchField } from "../../../kit/fields/list-search-field";
import { RdIcon } from "../../../kit/rd-icon";
import { IllustratedEmpty } from "../../../kit/states/empty-state";
import { SkeletonBlock, SkeletonCircle, SkeletonRegion, SkeletonText } from "../../../kit/states/skeleton";
import { type ConsentState, hasEligibleTeam } from "./state";
import "./request-body.css";

interface RequestProps {
  /**
   * Passed separately from `state`, whose own `request` can be null, so the components here need
   * no null checks.
   */
  request: OAuthRequest;
  state: ConsentState;
  onToggleTeam: (teamId: string) => void;
}

/**
 * Without an eligible team every checkbox would be disabled, so an explanation replaces both the
 * access list and the picker. The header stays in both cases, because the user still needs to see
 * which app is asking.
 */
export function ConsentReadyBody(props: RequestProps) {
  const { t } = useTranslation();
  const { request } = props;
  return (
    <div className="consent">
      <OAuthClientHeader client={request.client} />
      {hasEligibleTeam(request) ? (
        <>
          <OAuthScopeList request={request} />
          <OAuthTeamPicker {...props} />
        </>
      ) : (
        <IllustratedEmpty
          className="consent-outcome"
          icon="users"
          title={t("No team can connect this app")}
          hint={t("Only owners and admins of a team can connect apps to Tarnivex.")}
        />
      )}
    </div>
  );
}

function OAuthClientHeader({ client }: { client: OAuthClientPublic }) {
  const { t } = useTranslation();
  // Destructuring a string takes its first code point, so an emoji isn't cut in half. For example,
  // " acme" gives "a", and the avatar gets "A". A name that is empty or only spaces gives no
  // element, and the default keeps `toUpperCase` from failing on undefined.
  const [initial = ""] = client.name.trim();
  return (
    <div>
      <div className="consent__client">
        <SquareAvatar size="lg" tone="c6" text={initial.toUpperCase()} avatarUrl={client.logoUrl} />
        <div>
          <b>{client.name}</b>
          <p className="consent__meta">{client.publisher}</p>
          <p className="consent__meta consent__redirect">
            <RdIcon name="link" size="sm" />
            {t("Redirects to {{host}}", { host: client.redirectHost })}
          </p>
        </div>
      </div>
      {client.description && <p className="consent__description">{client.description}</p>}
    </div>
  );
}

/**
 * `describeOAuthScopes` gets only the scope names, and its labels and descriptions are translated
 * here. Each scope is also the React key of its row, so a scope must not occur twice in the
 * result.
 */
function OAuthScopeList({ request: { client, scopes } }: { request: OAuthRequest }) {
  const { t } = useTranslation();
  return (
    <section className="consent__section" aria-label={t("Requested access")}>
      <h3>{t("{{name}} wants to", { name: client.name })}</h3>
      {describeOAuthScopes(scopes.map(({ scope }) => scope)).map(({ scope, label, description }) => (
        <div key={scope} className="consent__row">
          <RdIcon name="check" size="sm" />
          <div>
            {t(label)}
            <p className="consent__meta">{t(description)}</p>
          </div>
        </div>
      ))}
    </section>
  );
}

/**
 * The search hides rows but doesn't touch `selected`. A selected team that the query filters out
 * stays selected and is still counted in the heading.
 */
function OAuthTeamPicker({ request: { teams }, state: { phase, selected, teamError }, onToggleTeam }: RequestProps) {
  const { t } = useTranslation();
  const [query, setQuery] = useState("");
  // The two groups are joined again below with the eligible teams first, so the teams that can be
  // chosen aren't buried among those that can't.
  const { eligible, ineligible } = partitionOAuthTeams(teams);
  // At the limit only the unchecked teams are disabled. The checked ones must stay usable, or the
  // user couldn't make room for another team. `toggleTeamSelection` applies the same limit to the
  // state.
  const isFull = selected.length >= OAUTH_MAX_APPROVED_TEAMS;
  return (
    // If this had the first focus, a low window would scroll past the list of what the app can access.
    <section className="consent__section" aria-label={t("Teams")} data-skip-initial-focus>
      <h3>
        {t("Teams to connect")} <span className="consent__meta num">{t("{{n}} selected", { n: selected.length })}</span>
      </h3>
      {shouldShowListSearch(teams.length) && (
        <ListSearchField
          size="sm"
          placeholder={t("Search teams")}
          aria-label={t("Search teams")}
          value={query}
          onChange={setQuery}
        />
      )}
      <fieldset className="consent__section" aria-label={t("Teams to connect")}>
        {filterByQuery([...eligible, ...ineligible], query, ({ name }) => [name]).map((team) => {
          const checked = selected.includes(team.id);
          // An ineligible team stays in the list as a disabled row. This text, if there is one,
          // tells the user why it can't be chosen.
          const reason = getOAuthTeamIneligibleCopy(team);
          // The handler passes only the id and ignores the new checkbox value. Whether the team is
          // added or removed follows from the current selection.
          return (
            <Checkbox
              key={team.id}
              checked={checked}
              disabled={!team.eligible || phase === "submitting" || (isFull && !checked)}
              onChange={() => onToggleTeam(team.id)}
            >
              {team.name}
              {reason && <span className="consent__meta consent__reason">{t(reason)}</span>}
            </Checkbox>
          );
        })}
      </fieldset>
      {/* Scroll to the error, because it is below a long list. */}
      <div ref={teamError ? bringIntoView : undefined}>
        <FormAlert variant="error" message={teamError} />
      </div>
    </section>
  );
}

/**
 * Uses the same layout classes as the ready body, so a change to that layout usually needs one
 * here too. The three rows with circles stand for the access list and the two with squares for the
 * team checkboxes; the real numbers aren't known while loading.
 */
export function OAuthConsentSkeleton() {
  const { t } = useTranslation();
  return (
    <SkeletonRegion label={t("Loading connection request")}>
      <div className="consent">
        <div className="consent__client">
          <SkeletonBlock width={48} height={48} radius={10} />
          <div className="consent__section">
            <SkeletonText width="40%" />
            <SkeletonText width="25%" />
          </div>
        </div>
        <SkeletonText width="85%" />
        {[1, 2, 3].map((row) => (
          <div key={row} className="consent__row">
            <SkeletonCircle size={16} />
            <SkeletonText width="70%" />
          </div>
        ))}
        {[1, 2].map((row) => (
          <div key={row} className="consent__row">
            <SkeletonBlock width={16} height={16} radius={4} />
            <SkeletonText width="45%" />
          </div>
        ))}
      </div>
    </SkeletonRegion>
  );
}
