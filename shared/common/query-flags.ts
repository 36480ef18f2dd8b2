import { z } from "zod";

export const QUERY_BOOLEAN_LITERALS = ["true", "false", "1", "0", "TRUE", "FALSE"] as const;

export const parseQueryBooleanLiteral = (literal: string): boolean => ["true", "1", "TRUE"].includes(literal);

export const queryBooleanSchema = z.enum(QUERY_BOOLEAN_LITERALS).transform(parseQueryBooleanLiteral);
export const booleanQueryInput = z.union([z.boolean(), queryBooleanSchema]);
export const optionalBooleanQuerySchema = booleanQueryInput.optional();
export const booleanQueryDefaultFalseSchema = booleanQueryInput.default(false);
