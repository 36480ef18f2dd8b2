import { existsSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { normalizePath, parseAst } from "vite";

const SHARED = normalizePath(fileURLToPath(new URL("../shared/", import.meta.url)));
const PART = /^(.+)\?part=(plain|schemas)$/;

/** Returns the module in `shared/` to which an import refers. */
function resolveShared(importer, source) {
  const path = source.startsWith("@shared/") ? join(SHARED, source.slice(8)) : join(dirname(importer), source);
  const file = `${normalizePath(path)}.ts`;
  return /^(@shared\/|\.)/.test(source) && existsSync(file) ? file : null;
}

/** Types don't exist any more when the code runs. */
const isType = ({ type }) => type === "TSTypeAliasDeclaration" || type === "TSInterfaceDeclaration";
const TYPE_FIELDS = /^(typeAnnotation|typeArguments|typeParameters|returnType)$/;

const isFieldName = ({ type, computed }, key) =>
  !computed && ((type === "MemberExpression" && key === "property") || (type === "Property" && key === "key"));

/** Returns all names in a piece of code that may refer to values of its module. */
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

/** Returns the names under which a module imports schemas from others. */
const importedSchemas = (file, imports) =>
  imports.flatMap(({ source, specifiers }) => {
    const from = resolveShared(file, source.value);
    return specifiers
      .filter(({ imported }) => source.value === "zod" || (from && readModule(from).ofSchemas.has(imported?.name)))
      .map(({ local }) => local.name);
  });

/** Replaces statements with as many spaces and line breaks. */
function blankOut(code, statements) {
  let text = code;
  for (const { start, end } of statements) {
    text = text.slice(0, start) + code.slice(start, end).replace(/[^\n]/g, " ") + text.slice(end);
  }
  return text;
}

const modules = new Map();

/** Splits a module into its schemas, with everything made from them, and the rest. */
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
  const module = {
    ofSchemas,
    parts: schemas.size > 0 && {
      plain: `${blankOut(code, schemas)}\nexport { ${hidden.join(", ")} };`,
      schemas: `${blankOut(code, plain)}\nimport { ${plain.flatMap(declaredBy).join(", ")} } from "${file}?part=plain";`,
    },
    // Both parts keep each statement in its place, so every line is its own source.
    map: {
      version: 3,
      sources: [file],
      sourcesContent: [code],
      names: [],
      mappings: `AAAA${";AACA".repeat(code.split("\n").length - 1)}`,
    },
  };
  modules.set(file, module);
  return module;
}

/**
 * Splits modules in `shared/` into schemas and the rest, because the bundler can't put one module into two files.
 * Otherwise, a start that needs a constant would also load schemas for later pages, and the schema library.
 * @type {import("vite").Plugin}
 */
export const schemasApart = {
  name: "schemas-apart",
  apply: "build",
  enforce: "pre",
  resolveId: (id) => (PART.test(id) ? id : null),
  load(id) {
    const [, file, part] = PART.exec(id) ?? [null, id];
    const { parts, map } = file.startsWith(SHARED) && file.endsWith(".ts") ? readModule(file) : {};
    if (!parts) {
      return null;
    }
    const both = `export * from "${id}?part=plain";\nexport * from "${id}?part=schemas";`;
    const module = part ? { code: parts[part], map } : { code: both, map: { mappings: "" } };
    return { ...module, moduleType: "ts", moduleSideEffects: false };
  },
};
