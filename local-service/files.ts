/*
 * Stores file contents on disk and their descriptions as records, and opens them again as streams.
 * Contents arrive from the demonstration through keepFile or from uploads through receiveFile. In
 * both cases, the bytes are written before register adds the record, so a failed write leaves no
 * record behind. The record's id is also the file's name on disk, which is how openFile finds the
 * content.
 */
import { createReadStream, createWriteStream, mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import type { IncomingMessage } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { Readable } from "node:stream";
import { pipeline } from "node:stream/promises";
import { type FileAttachment, fileAttachmentSchema, resolveFileMimeType } from "@shared/files/attachments";
import busboy from "busboy";
import { randomSecret } from "./accounts";
import { API_PATH, OWN_ORIGIN } from "./addresses";
import { idAt, newId } from "./ids";
import { Records } from "./records";
import { refuse } from "./refusal";
import type { Service } from "./state";

export const files = new Records("files", fileAttachmentSchema, { missing: "ATTACHMENT_NOT_FOUND" });

/** An answer that is a file instead of JSON. */
export class FileAnswer {
  constructor(
    readonly mimeType: string,
    readonly sizeBytes: number,
    readonly content: Readable,
  ) {}
}

/** Creates an answer from content that isn't stored as a file. */
export function answerWithContent(mimeType: string, content: string | Uint8Array): FileAnswer {
  const bytes = Buffer.from(content);
  return new FileAnswer(mimeType, bytes.length, Readable.from([bytes]));
}

/** The folders for the files of services that store nothing permanently. */
const temporaryFolders = new WeakMap<Service, string>();

function folderOf(service: Service): string {
  const { file } = service.store;
  // A service with a store file keeps its folder next to that file: "data.json" leads to
  // "data.json.files". Without one, a new temporary folder is made once.
  const folder =
    temporaryFolders.get(service) ?? (file ? `${file}.files` : mkdtempSync(join(tmpdir(), "tarnivex-files-")));
  if (!file) {
    // Without this, each call would create another temporary folder, and earlier files wouldn't be
    // found. Permanent folders aren't entered here, so removeTemporaryFiles leaves them alone.
    temporaryFolders.set(service, folder);
  }
  mkdirSync(folder, { recursive: true });
  return folder;
}

export function removeTemporaryFiles(service: Service): void {
  const folder = temporaryFolders.get(service);
  if (folder) {
    rmSync(folder, { recursive: true, force: true });
  }
}

/**
 * The id is used instead of the file's own name, so two files with the same name don't overwrite
 * each other.
 */
const placeOf = (service: Service, id: string) => join(folderOf(service), id);

function register(service: Service, file: Omit<FileAttachment, "url">): FileAttachment {
  const url = `${OWN_ORIGIN}${API_PATH}/files/${file.id}`;
  return files.insert(service, { owner: "", team: null }, { ...file, url });
}

/** Stores a file of the demonstration. Returns it as an attachment for tasks, notes and messages. */
export function keepFile(
  service: Service,
  name: string,
  content: string | Uint8Array,
  createdAt?: string,
): FileAttachment {
  // With createdAt, the id carries that earlier time, so momentOf returns it for this file.
  const id = createdAt ? idAt(createdAt) : newId();
  const bytes = Buffer.from(content);
  writeFileSync(placeOf(service, id), bytes);
  return register(service, { id, name, mimeType: resolveFileMimeType(name), sizeBytes: bytes.length });
}

async function keepStream(
  service: Service,
  name: string,
  mimeType: string,
  content: Readable,
): Promise<FileAttachment> {
  const id = newId();
  const place = placeOf(service, id);
  const written = createWriteStream(place);
  try {
    await pipeline(content, written);
  } catch (error) {
    // An upload that breaks off leaves part of a file. It is removed before the error is passed
    // on.
    rmSync(place, { force: true });
    throw error;
  }
  // bytesWritten is final only after the pipeline has finished.
  return register(service, { id, name, mimeType, sizeBytes: written.bytesWritten });
}

/** Stores the file in the field "file" of a multipart request. */
export async function receiveFile(service: Service, request: IncomingMessage): Promise<FileAttachment> {
  if (!request.headers["content-type"]?.startsWith("multipart/form-data")) {
    return refuse(400, "VALIDATION_ERROR", { file: "Not a multipart body" });
  }
  // Without defParamCharset, busboy reads file names as latin1, which garbles names such as
  // "Café.pdf".
  const parser = busboy({ headers: request.headers, defParamCharset: "utf8" });
  const part = new Promise<FileAttachment | null>((resolve) => {
    parser.on("file", (field, content, { filename, mimeType }) => {
      if (field === "file") {
        // Resolving with a promise makes part wait for the stored file and fail if storing fails.
        // The null from "close" then has no effect, since a promise can be resolved only once.
        resolve(keepStream(service, filename ?? field, mimeType, content));
      } else {
        // Streams of other fields have to be drained, or the parser would stall and never close.
        content.resume();
      }
    });
    parser.on("close", () => resolve(null));
  });
  const [file] = await Promise.all([part, pipeline(request, parser)]);
  return file ?? refuse(400, "VALIDATION_ERROR", { file: "Missing" });
}

const sharedAddress = (id: string, secret: string) => `${OWN_ORIGIN}${API_PATH}/shared-files/${id}/${secret}`;

/** Gives a file an address with a secret, because the browser opens it without a token. */
export const shareFile = (service: Service, { id }: FileAttachment): FileAttachment =>
  files.changeById(service, id, { url: sharedAddress(id, randomSecret()) });

/**
 * Rebuilds the address and compares it with the stored one. A file that was never shared still has
 * its plain address and is refused, with the same error as a missing file.
 */
export const openSharedFile = (service: Service, id: string, secret: string): FileAnswer =>
  files.find(service, id)?.record.url === sharedAddress(id, secret)
    ? openFile(service, id)
    : refuse(404, "ATTACHMENT_NOT_FOUND");

export function openFile(service: Service, id: string): FileAnswer {
  const file = files.find(service, id)?.record ?? refuse(404, "ATTACHMENT_NOT_FOUND");
  return new FileAnswer(file.mimeType, file.sizeBytes, createReadStream(placeOf(service, id)));
}
