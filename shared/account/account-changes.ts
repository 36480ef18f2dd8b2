import { z } from "zod";
import { refineConfirmation } from "../common/confirmation";
import { email, text } from "../common/fields";
import { newPassword } from "./sign-in";

// The service answers each of these with `messageResponseSchema`.

/** The token in the link that the service sends by e-mail. */
const token = text(1);
const currentPassword = text(1);

export const forgotPasswordRequestSchema = z.object({ email });

export const resetPasswordRequestSchema = z.object({ token, password: newPassword });

export const changePasswordRequestSchema = z.object({ currentPassword, newPassword });
/** Asks the service to send an e-mail with a link for setting a new password. */
export const requestPasswordChangeRequestSchema = changePasswordRequestSchema.pick({ currentPassword: true });

export const verifyEmailRequestSchema = z.object({ token });
export const completeEmailChangeRequestSchema = z.object({ token, newEmail: email });

export const deleteAccountRequestSchema = refineConfirmation(
  "DELETE",
  z.object({ confirmation: z.string(), currentPassword: currentPassword.optional() }),
);
export type DeleteAccountRequest = z.infer<typeof deleteAccountRequestSchema>;
