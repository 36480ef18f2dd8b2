import { isConnectivityUserMessage } from "../../base/error-messages";
import {
  createResource,
  type Resource,
  type ResourceConfig,
  type ResourceOptions,
  useResource,
} from "../../data/resource";

/** By the team's id. */
export const createTeamResource = <Value, Change = never>(
  config: Omit<ResourceConfig<string, Value, Change>, "keyOf" | "teamOf">,
) => createResource<string, Value, Change>({ ...config, keyOf: (teamId) => teamId, teamOf: (teamId) => teamId });

/** Of the signed-in user. Its one key is "me". */
export const createPersonalResource = <Value>(config: Omit<ResourceConfig<"me", Value, never>, "keyOf">) =>
  createResource<"me", Value>({ ...config, keyOf: (key) => key });

/** Reads an integration's state so that a failed load can be told from an account that isn't connected. */
export function useIntegration<Key extends {}, Value>(
  resource: Resource<Key, Value>,
  key: Key | null,
  options?: ResourceOptions,
) {
  const { data, hasLoaded, isUnavailable, isLoading, error, refresh } = useResource(resource, key, options);
  return {
    /** The resource's `initial` until a load has succeeded. */
    value: data,
    /** Null until a load has succeeded. */
    data: hasLoaded && !isUnavailable ? data : null,
    isLoading,
    error,
    /** The first load has failed. */
    failed: isUnavailable,
    /** What a section says of that. The window's banner tells of a missing connection. */
    loadError: isUnavailable && !isConnectivityUserMessage(error) ? error : null,
    refresh: () => refresh({ force: true }),
  };
}
