/*
 * Describes the editable settings of the public web site: download links, buttons, texts, images
 * and switches. `marketingSiteSchemas` builds one body schema and derives the others from it, so
 * the patch, the staff view with draft and published state, and the public answer keep the same
 * fields. It is a function because the default Linux download depends on the address of the
 * service.
 */
import { z } from "zod";
import { carriesSomething, count, dateTime, id, text, webAddress } from "../../common/fields";
import { DESKTOP_LATEST_DOWNLOAD_PATH } from "../../updates";
import { nullableText } from "./common";

export const MARKETING_COPY_OVERRIDE_KEYS = [
  "hero.title.line1",
  "hero.title.line2",
  "hero.sub",
  "hero.cta.primary",
  "cta.title.line1",
  "cta.title.line2",
  "download.title",
  "download.sub",
] as const;

/**
 * Only the length is limited: an empty or relative value passes, so readers can't rely on a full
 * web address.
 */
const url = text(0, 2000);

export const downloadPlatformSchema = z.object({ url, enabled: z.boolean() });

/**
 * Overrides are optional one by one, whereas a record keyed by an enum would demand all keys. So
 * any key is let in first, and each unknown one then gets its own issue at its own path.
 */
const copyOverrides = z.record(z.string(), text(0, 2000)).check(({ value, issues }) => {
  const known = new Set<string>(MARKETING_COPY_OVERRIDE_KEYS);
  for (const key of Object.keys(value).filter((name) => !known.has(name))) {
    issues.push({ code: "custom", path: [key], message: `Unknown copy override key: ${key}`, input: value });
  }
});

export const marketingSiteAssetSchema = z.object({
  id,
  filename: z.string(),
  mimeType: z.string(),
  byteSize: count,
  createdAt: dateTime,
});

/** The configuration of the public web site. By default, the downloads are on the service. */
export function marketingSiteSchemas(apiBaseUrl: string) {
  // Only a missing Linux entry gets this default. An entry that is sent must have both fields.
  // `new URL` throws if `apiBaseUrl` isn't a valid absolute address, so a bad one fails here and
  // not at the first request.
  const linuxDownloadPlatformSchema = downloadPlatformSchema.default({
    url: new URL(`${DESKTOP_LATEST_DOWNLOAD_PATH}?platform=linux`, apiBaseUrl).href,
    enabled: true,
  });

  // Linux is the only platform that may be left out; a body without any of the others is rejected.
  const marketingSiteConfigBodySchema = z.object({
    downloads: z.object({
      windows: downloadPlatformSchema,
      macos: downloadPlatformSchema,
      linux: linuxDownloadPlatformSchema,
      android: downloadPlatformSchema,
      ios: downloadPlatformSchema,
    }),
    ctas: z.object({
      primaryDownloadEnabled: z.boolean(),
      headerCtaEnabled: z.boolean(),
      demo: z.object({ enabled: z.boolean(), url }),
    }),
    copyOverrides,
    images: z.object({
      heroMarkAssetId: id.nullable(),
      headerLogoAssetId: id.nullable(),
      ogImageAssetId: id.nullable(),
    }),
    killSwitches: z.object({ publicDownloadApiEnabled: z.boolean(), mobileStoresVisible: z.boolean() }),
  });

  // In the patch only the outer sections are optional. Sending `ctas` means sending all of it, and
  // `downloads` without Linux comes out with the default Linux entry.
  return {
    marketingSiteConfigBodySchema,
    marketingSiteConfigPatchSchema: marketingSiteConfigBodySchema
      .partial()
      .refine(carriesSomething, { error: "At least one field is required" }),
    staffMarketingSiteConfigResponseSchema: z.object({
      draft: marketingSiteConfigBodySchema,
      published: marketingSiteConfigBodySchema,
      draftEqualsPublished: z.boolean(),
      updatedAt: dateTime,
      updatedByStaffUsername: nullableText,
      publishedAt: dateTime.nullable(),
      publishedByStaffUsername: nullableText,
      assets: z.array(marketingSiteAssetSchema),
    }),
    publicMarketingSiteConfigResponseSchema: z.object({
      config: marketingSiteConfigBodySchema,
      publishedAt: dateTime.nullable(),
      assetBaseUrl: webAddress,
    }),
  };
}
