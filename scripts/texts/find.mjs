// Finds the texts in a source file that have to be translated.
import { parseSync, Visitor } from "vite";
import { hasWords } from "./words.mjs";

/** The functions that translate a text, and which argument is the text. */
const TEXT_ARGUMENTS = new Map([
  ["t", 0],
  ["msg", 0],
  ["resolveErrorMessage", 1],
  ["mapApiErrorToFields", 1],
  ["toFailure", 1],
  ["resolveFieldErrorMessage", 2],
]);

const nameOf = (node) => (node.type === "MemberExpression" ? node.property.name : node.name);

/** Returns all expressions whose value may be used, such as both sides of a condition. */
function alternativesOf(node) {
  switch (node.type) {
    case "ConditionalExpression":
      return [node.consequent, node.alternate].flatMap(alternativesOf);
    case "LogicalExpression":
      return (node.operator === "&&" ? [node.right] : [node.left, node.right]).flatMap(alternativesOf);
    case "JSXExpressionContainer":
    case "ParenthesizedExpression":
    case "TSAsExpression":
    case "TSSatisfiesExpression":
      return alternativesOf(node.expression);
    default:
      return [node];
  }
}

function literalOf(node) {
  if (node.type === "JSXText") {
    return node.value;
  }
  if (node.type === "TemplateLiteral" && node.expressions.length === 0) {
    return node.quasis[0].value.cooked;
  }
  return node.type === "Literal" && typeof node.value === "string" ? node.value : undefined;
}

/** What the key of `t("Open", { context: "tasks" })` has after its text: "_tasks". */
function contextOf(options) {
  const context = options?.properties?.find(({ key }) => key?.name === "context");
  return context ? `_${literalOf(context.value)}` : "";
}

/** Attributes whose words nobody reads. */
const TECHNICAL = /^(data-.*|aria-keyshortcuts|.*class(name)?|columns|d|.*width|height|rel|transform)$/i;

/** The words that are written in a literal or in a template around its values. */
const wordsOf = (node) =>
  node.type === "TemplateLiteral" ? node.quasis.map(({ value }) => value.cooked).join("") : (literalOf(node) ?? "");

/** A single letter is a key or a mark. */
const isText = (text) => hasWords(text) && /[A-Za-z]{2}/.test(text);

/** In an attribute, a single word in lower case is an identifier. */
const isAttributeText = (text) => isText(text) && /^[A-Z]|\s/.test(text);

const isComposed = ({ type }) => type === "TemplateLiteral" || type === "BinaryExpression";

/** The values of the file's top-level constants, by name. */
const constantsOf = (program) =>
  new Map(
    program.body
      .map((statement) => statement.declaration ?? statement)
      .filter(({ kind }) => kind === "const")
      .flatMap(({ declarations }) => declarations)
      .filter(({ id, init }) => id.name && init)
      .map(({ id, init }) => [id.name, init]),
  );

/**
 * `keys` are texts that are written as a whole. `variables` are passed to `t` from elsewhere, where their texts need
 * `msg`. `templates` are composed inside `t` or `msg`, so no catalog can contain them. `bare` are texts on the screen
 * that aren't passed to any function, so nobody knows whether their translation was forgotten.
 * @typedef {{ line: number, code: string }} Place
 * @returns {{ keys: string[], variables: Place[], templates: Place[], bare: Place[] }}
 */
export function findTexts(file, source) {
  const { program, errors } = parseSync(file, source);
  if (errors.length > 0) {
    throw new Error(`${file}: ${errors[0].message}`);
  }
  const constants = constantsOf(program);
  const found = { keys: [], variables: [], templates: [], bare: [] };
  const placeOf = ({ start, end }) => ({
    line: source.slice(0, start).split("\n").length,
    code: source.slice(start, end).replace(/\s+/g, " "),
  });

  function note(expression, receiver, context = "") {
    for (const node of alternativesOf(expression)) {
      const constant = node.type === "Identifier" && constants.get(node.name);
      const key = literalOf(node) ?? (constant ? literalOf(constant) : undefined);
      const isMarked = [node, constant].some((value) => value?.callee?.name === "msg");
      if (key !== undefined) {
        found.keys.push(key && key + context);
      } else if (isComposed(node) && (receiver === "t" || receiver === "msg")) {
        found.templates.push(placeOf(node));
      } else if (receiver === "t" && !isMarked) {
        found.variables.push(placeOf(node));
      }
    }
  }

  function noteBare(node, isBare) {
    const parts = alternativesOf(node).filter((part) => isBare(wordsOf(part)));
    found.bare.push(...parts.map(placeOf));
  }

  function noteChildren({ children }) {
    for (const child of children.filter(({ type }) => type === "JSXText" || type === "JSXExpressionContainer")) {
      noteBare(child, isText);
    }
  }

  new Visitor({
    JSXElement: noteChildren,
    JSXFragment: noteChildren,
    CallExpression({ callee, arguments: given }) {
      const name = nameOf(callee);
      const text = given[TEXT_ARGUMENTS.get(name)];
      if (text) {
        note(text, name, name === "t" || name === "msg" ? contextOf(given[1]) : "");
      }
    },
    Property({ key, value }) {
      if (key.name === "failureMessage") {
        note(value, key.name);
      }
    },
    JSXAttribute({ name, value }) {
      if (value && !TECHNICAL.test(name.name.name ?? name.name)) {
        noteBare(value, isAttributeText);
      }
      if (name.name === "failureMessage" && value) {
        note(value.expression ?? value, name.name);
      }
    },
  }).visit(program);
  return { ...found, keys: found.keys.filter(Boolean) };
}
