import { createRequire } from "node:module";
import { setImmediate } from "node:timers/promises";
import { type FontChoice, prepareFonts } from "./pdf-fonts";

export const MARGIN = 48;

interface TextStyle {
  size: number;
  bold?: boolean;
  color?: string;
}

export interface Place {
  x: number;
  y: number;
  width: number;
  align?: "left" | "right";
}

/**
 * Loads the library in three turns of about the same length, because the process can't answer while it loads. Two of
 * them load the package for fonts that the library itself uses.
 */
async function loadPdfLibrary() {
  const requireForLibrary = createRequire(createRequire(import.meta.url).resolve("pdfkit"));
  for (const part of ["fontkit/core", "fontkit"]) {
    requireForLibrary(part);
    await setImmediate();
  }
  const { default: PDFDocument } = await import("pdfkit");
  await setImmediate();
  return PDFDocument;
}

/** A PDF document that picks a suitable font for each text. */
export class PdfPages {
  private constructor(
    readonly pdf: PDFKit.PDFDocument,
    private readonly fontFor: FontChoice,
  ) {}

  /** `content` has to include every text that will be written, in any order. */
  static async open(options: PDFKit.PDFDocumentOptions, content: string): Promise<PdfPages> {
    const PDFDocument = await loadPdfLibrary();
    const pdf = new PDFDocument({ ...options, margin: MARGIN });
    return new PdfPages(pdf, await prepareFonts(pdf, content));
  }

  get contentWidth(): number {
    return this.pdf.page.width - 2 * MARGIN;
  }

  private style(text: string, { size, bold, color = "#000000" }: TextStyle): void {
    this.pdf.font(this.fontFor(text, bold), size).fillColor(color);
  }

  /** Writes a paragraph below the previous one. */
  paragraph(text: string, style: TextStyle): void {
    this.style(text, style);
    this.pdf.text(text, MARGIN, this.pdf.y, { width: this.contentWidth });
  }

  /** Writes a single line at a given place. A text that is too long ends with an ellipsis. */
  line(text: string, style: TextStyle, { x, y, width, align = "left" }: Place): void {
    const oneLine = text.replace(/\s+/g, " ");
    this.style(oneLine, style);
    this.pdf.text(oneLine, x, y, { width, align, height: this.pdf.currentLineHeight(true), ellipsis: true });
  }

  async finish(): Promise<Uint8Array> {
    const chunks: Buffer[] = [];
    this.pdf.end();
    for await (const chunk of this.pdf) {
      chunks.push(Buffer.from(chunk));
    }
    return Buffer.concat(chunks);
  }
}
