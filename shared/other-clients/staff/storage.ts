/*
 * Describes the storage report for staff: disks, volumes, the database and attachments, with
 * totals at the end. Null marks a figure that is not available, which is different from 0, so
 * readers should not treat the two alike. The schemas check each number by itself and do not
 * compare the totals with the parts.
 */
import { z } from "zod";
import { count } from "../../common/fields";
import { nullableText } from "./common";

/** Sizes are in bytes. */
export const staffStorageFilesystemSchema = z.object({
  samplePath: z.string(),
  totalBytes: count,
  usedBytes: count,
  freeBytes: count,
  usedPercent: z.number().min(0).max(100),
});

const labelled = { key: z.string(), label: z.string() };

/**
 * The size on disk and the size in the catalog are separate figures and can each be null, so check
 * both before working out a difference.
 */
export const staffStorageVolumeSchema = z.object({
  ...labelled,
  mountPath: z.string(),
  diskBytes: count.nullable(),
  /** The total size of the files that the service knows about. */
  catalogBytes: count.nullable(),
  fileCount: count.nullable(),
});

export const staffStoragePostgresTableSchema = z.object({
  name: z.string(),
  totalBytes: count,
  tableBytes: count,
  indexBytes: count,
  rowEstimate: count.nullable(),
});

/**
 * count is the field name as well as the schema. estimate tells whether the number is exact or
 * only approximate.
 */
export const staffStoragePlatformCountSchema = z.object({ ...labelled, count, estimate: z.boolean() });

/**
 * cacheHitRatio runs from 0 to 1, while usedPercent on a disk runs from 0 to 100: 95 percent is
 * 0.95 here and 95 there. maxConnections is at least 1, so it can be used as a divisor.
 */
export const staffStoragePostgresSchema = z.object({
  databaseBytes: count,
  walBytes: count.nullable(),
  activeConnections: count,
  maxConnections: z.int().min(1),
  cacheHitRatio: z.number().min(0).max(1).nullable(),
  topTables: z.array(staffStoragePostgresTableSchema),
  platformCounts: z.array(staffStoragePlatformCountSchema),
});

export const staffStorageAttachmentDomainSchema = z.object({ ...labelled, fileCount: count, catalogBytes: count });

export const staffStorageInventorySchema = z.object({
  storageBackend: z.enum(["local", "s3"]),
  s3Bucket: nullableText,
  hostDisk: staffStorageFilesystemSchema.nullable(),
  backupDisk: staffStorageFilesystemSchema.nullable(),
  volumes: z.array(staffStorageVolumeSchema),
  postgres: staffStoragePostgresSchema,
  attachments: z.object({
    totalCatalogBytes: count,
    totalFileCount: count,
    domains: z.array(staffStorageAttachmentDomainSchema),
  }),
  totals: z.object({
    blobDiskBytes: count.nullable(),
    backupArchiveBytes: count,
    postgresDatabaseBytes: count,
    estimatedVpsDataBytes: count.nullable(),
    hostUsedBytes: count.nullable(),
    hostTotalBytes: count.nullable(),
  }),
});
