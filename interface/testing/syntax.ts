import { parseAst } from "vite";

export interface SyntaxNode {
  readonly type: string;
  readonly start: number;
  readonly end: number;
  readonly [part: string]: unknown;
}

const isNode = (value: unknown): value is SyntaxNode =>
  typeof value === "object" && value !== null && "type" in value && "start" in value;

/** Returns every node of a source file's syntax tree, each with the nodes around it, beginning with the innermost. */
export function readSyntax(file: string, code: string): { node: SyntaxNode; around: readonly SyntaxNode[] }[] {
  const found: ReturnType<typeof readSyntax> = [];
  const visit = (value: unknown, around: readonly SyntaxNode[]) => {
    if (Array.isArray(value)) {
      for (const one of value) {
        visit(one, around);
      }
    } else if (isNode(value)) {
      found.push({ node: value, around });
      visit(Object.values(value), [value, ...around]);
    }
  };
  visit(parseAst(code, { lang: file.endsWith("x") ? "tsx" : "ts" }), []);
  return found;
}
