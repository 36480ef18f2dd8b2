import { existsSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { normalizePath, parseAst } from "vite";

const SHARED = normalizePath(fileURLToPath(new URL("../shared/", import.meta.url)));
const PART = /^(.+)\?part=(plain|schemas)$/;

/** The module of shared/ that an import names. */
function resolveShared(importer, source) {
  const path = source.startsWith("@shared/") ? join(SHARED, source.slice(8)) : join(dirname(importer), source);
  const file = `${normalizePath(path)}.ts`;
  return /^(@shared\/|\.)/.test(source) && existsSync(file) ? file : null;
}

/** Types are gone before anything runs. */
const isType = ({ type }) => type === "TSTypeAliasDeclaration" || type === "TSInterfaceDeclaration";
const TYPE_FIELDS = /^(typeAnnotation|typeArguments|typeParameters|returnType)$/;

const isFieldName = ({ type, computed }, key) =>
  !computed && ((type === "MemberExpression" && key === "property") || (type === "Property" && key === "key"));

/** Every name in a piece of code that may stand for a value of its module. */
function namesIn(node) {
  if (node?.type === "Identifier") {
    return [node.name];
  }
  return Object.entries(node ?? {}).flatMap(([key, value]) =>
    typeof value === "object" && !TYPE_FIELDS.test(key) && !isFieldName(node, key) ? namesIn(value) : [],
  );
}

function declaredBy(statement) {
  const declaration = statement.declaration ?? statement;
  return (declaration.declarations ?? [declaration]).flatMap(({ id }) => namesIn(id));
}

/** The names by which a module of shared/ knows schemas of others. */
const importedSchemas = (file, imports) =>
  imports.flatMap(({ source, specifiers }) => {
    const from = resolveShared(file, source.value);
    return specifiers
      .filter(({ imported }) => source.value === "zod" || (from && readModule(from).ofSchemas.has(imported?.name)))
      .map(({ local }) => local.name);
  });

const modules = new Map();

/** Tells a module's schemas, with all that is made of them, from the rest. */
function readModule(file) {
  const known = modules.get(file);
  if (known) {
    return known;
  }
  const code = readFileSync(file, "utf8");
  const { body } = parseAst(code, { lang: "ts" });
  const imports = body.filter(({ type, importKind }) => type === "ImportDeclaration" && importKind !== "type");
  const statements = body.filter(
    (statement) => statement.type !== "ImportDeclaration" && !isType(statement.declaration ?? statement),
  );
  const ofSchemas = new Set(importedSchemas(file, imports));
  const schemas = new Set();
  for (let found = -1; found < schemas.size; ) {
    found = schemas.size;
    for (const statement of statements) {
      if (!schemas.has(statement) && namesIn(statement).some((name) => ofSchemas.has(name))) {
        schemas.add(statement);
        for (const name of declaredBy(statement)) {
          ofSchemas.add(name);
        }
      }
    }
  }

  const plain = statements.filter((statement) => !schemas.has(statement));
  const hidden = plain.filter(({ type }) => !type.startsWith("Export")).flatMap(declaredBy);
  const write = (...pieces) =>
    [...imports, ...pieces].map((piece) => (piece.type ? code.slice(piece.start, piece.end) : piece)).join("\n");
  const module = {
    ofSchemas,
    parts: schemas.size > 0 && {
      plain: write(...plain, `export { ${hidden.join(", ")} };`),
      schemas: write(`import { ${plain.flatMap(declaredBy).join(", ")} } from "${file}?part=plain";`, ...schemas),
    },
  };
  modules.set(file, module);
  return module;
}

/**
 * Records, their constants and their rules stand in one module with the schemas, and the bundler puts a module into one
 * file. A start that needs a constant would load schemas that only later pages use, and with them the schemas' library.
 * @type {import("vite").Plugin}
 */
export const schemasApart = {
  name: "schemas-apart",
  apply: "build",
  enforce: "pre",
  resolveId: (id) => (PART.test(id) ? id : null),
  load(id) {
    const [, file, part] = PART.exec(id) ?? [null, id];
    const parts = file.startsWith(SHARED) && file.endsWith(".ts") && readModule(file).parts;
    if (!parts) {
      return null;
    }
    const both = `export * from "${id}?part=plain";\nexport * from "${id}?part=schemas";`;
    return { code: part ? parts[part] : both, moduleType: "ts", moduleSideEffects: false };
  },
};
