import { clamp } from "@shared/common/clamp";

export interface CloudLinkProgress {
  fileName: string;
  /** Starts at 1. */
  fileIndex: number;
  fileCount: number;
  filePercent: number;
  /** The progress of all files together. */
  percent: number;
}

export type ReportCloudLinkProgress = (progress: CloudLinkProgress) => void;

export function resolveCloudLinkBatchBounds(fileIndex: number, fileCount: number) {
  const after = (done: number) => (fileCount > 0 ? Math.round((done / fileCount) * 100) : 0);
  return { startPercent: after(fileIndex - 1), endPercent: after(fileIndex) };
}

export function buildCloudLinkProgressState(
  fileName: string,
  fileIndex: number,
  fileCount: number,
  reached: number,
): CloudLinkProgress {
  const { startPercent, endPercent } = resolveCloudLinkBatchBounds(fileIndex, fileCount);
  const filePercent = Math.round(clamp(reached, 0, 100));
  const percent = Math.round(startPercent + ((endPercent - startPercent) * filePercent) / 100);
  return { fileName, fileIndex, fileCount, filePercent, percent };
}

const TICK_MS = 120;
const STEP_PERCENT = 5;
const WAITING_PERCENT = 92;

/** Linking a file is a single request without progress. So the bar moves slowly until the answer arrives. */
export async function runCloudLinkFileWithAnimatedProgress<Result>(
  fileName: string,
  fileIndex: number,
  fileCount: number,
  onProgress: ReportCloudLinkProgress,
  link: () => Promise<Result>,
): Promise<Result> {
  let reached = 0;
  const report = (percent: number) => {
    reached = percent;
    onProgress(buildCloudLinkProgressState(fileName, fileIndex, fileCount, percent));
  };
  report(0);
  const timer = setInterval(() => report(Math.min(WAITING_PERCENT, reached + STEP_PERCENT)), TICK_MS);
  const result = await link().finally(() => clearInterval(timer));
  report(100);
  return result;
}
