/*
 * Publishes desktop updates and the rules for client versions, and serves both to clients.
 * ruleUpdates and publishUpdate write into maps that belong to one service, and the routes read
 * from the same maps. An updater first fetches a .yml description and then the installer that it
 * names.
 */
import { createHash } from "node:crypto";
import { clientUpdatePolicyApi } from "@shared/api/client-update-policy";
import { domain, op } from "@shared/api/operation";
import type { ClientUpdatePolicy, DesktopReleasePlatform } from "@shared/update-policy";
import type { PublishedUpdate, UpdateRules } from "../controls";
import { answerWithContent } from "../files";
import { refuse } from "../refusal";
import { serve } from "../routes";
import type { Service } from "../state";

/** The updates and update rules that were published. They are lost when the service stops. */
interface Releases {
  policies: Map<string, ClientUpdatePolicy>;
  updates: Map<string, PublishedUpdate>;
}
/**
 * Keyed by the service object, so services in one process don't share releases, and the entry can
 * be collected together with its service.
 */
const published = new WeakMap<Service, Releases>();

function releasesOf(service: Service): Releases {
  // The maps have to be stored on first use. Otherwise, a writer would fill maps that no reader
  // sees.
  const releases = published.get(service) ?? { policies: new Map(), updates: new Map() };
  published.set(service, releases);
  return releases;
}

const NO_RULES = { minimumVersion: null, recommendedVersion: null, message: null };

export function ruleUpdates(service: Service, rules: UpdateRules): ClientUpdatePolicy {
  // Rules that aren't given stay null, because the spread only replaces the keys it contains.
  const policy = { ...NO_RULES, ...rules, updatedAt: new Date().toISOString() };
  releasesOf(service).policies.set(rules.platform, policy);
  return policy;
}

export function publishUpdate(service: Service, update: PublishedUpdate): void {
  releasesOf(service).updates.set(update.platform, update);
}

const INSTALLERS: Readonly<Record<DesktopReleasePlatform, (version: string) => string>> = {
  win: (version) => `Tarnivex-Setup-${version}.exe`,
  mac: (version) => `Tarnivex-${version}-mac.zip`,
  linux: (version) => `Tarnivex-${version}.AppImage`,
};

function describe({ platform, version, content }: PublishedUpdate): string {
  const name = INSTALLERS[platform](version);
  const sha512 = createHash("sha512").update(content).digest("base64");
  // The lines start at the margin because their indentation is part of the YAML. The size counts
  // bytes, not characters: "é" counts as 2.
  return `version: ${version}
files:
  - url: ${name}
    sha512: ${sha512}
    size: ${Buffer.byteLength(content)}
path: ${name}
sha512: ${sha512}
releaseDate: '${new Date().toISOString()}'
`;
}

const feedApi = domain("updateFeed", {
  getFile: op("GET /desktop/updates/:platform/:name", { anonymous: true }),
  getInstaller: op("GET /download/latest", { anonymous: true }),
});

export const updateRoutes = [
  ...serve(clientUpdatePolicyApi, {
    get: ({ service, query: { platform } }) =>
      releasesOf(service).policies.get(platform) ?? { platform, ...NO_RULES, updatedAt: null },
  }),
  ...serve(feedApi, {
    getFile({ service, path }) {
      const update = releasesOf(service).updates.get(path.platform) ?? refuse(404, "NOT_FOUND");
      // Only the ending of the name matters: "latest.yml" gets the description, and any other name
      // gets the content of the platform's current update.
      return path.name.endsWith(".yml")
        ? answerWithContent("text/yaml", describe(update))
        : answerWithContent("application/octet-stream", update.content);
    },
    getInstaller({ service }) {
      // Takes the platform that was published first, since a Map keeps the order of insertion and
      // replacing a value doesn't move its key.
      const [update] = releasesOf(service).updates.values();
      return answerWithContent("application/octet-stream", update?.content ?? "");
    },
  }),
];
