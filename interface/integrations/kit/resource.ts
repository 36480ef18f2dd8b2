import { isConnectivityUserMessage } from "../../base/error-messages";
import {
  createResource,
  type Resource,
  type ResourceConfig,
  type ResourceOptions,
  useResource,
} from "../../data/resource";

/** The keys are team ids. */
export const createTeamResource = <Value, Change = never>(
  config: Omit<ResourceConfig<string, Value, Change>, "keyOf" | "teamOf">,
) => createResource<string, Value, Change>({ ...config, keyOf: (teamId) => teamId, teamOf: (teamId) => teamId });

/** Data of the signed-in user, with the single key "me". */
export const createPersonalResource = <Value>(config: Omit<ResourceConfig<"me", Value, never>, "keyOf">) =>
  createResource<"me", Value>({ ...config, keyOf: (key) => key });

/** Reads an integration's state. Distinguishes a failed load from an account that isn't connected. */
export function useIntegration<Key extends {}, Value>(
  resource: Resource<Key, Value>,
  key: Key | null,
  options?: ResourceOptions,
) {
  const { data, hasLoaded, isUnavailable, isLoading, error, refresh } = useResource(resource, key, options);
  return {
    /** The resource's `initial` value until it has loaded. */
    value: data,
    /** Null until it has loaded. */
    data: hasLoaded && !isUnavailable ? data : null,
    isLoading,
    error,
    /** True if it could never be loaded. */
    failed: isUnavailable,
    /** The error to show. Null if the window's banner already reports a lost connection. */
    loadError: isUnavailable && !isConnectivityUserMessage(error) ? error : null,
    refresh: () => refresh({ force: true }),
  };
}
