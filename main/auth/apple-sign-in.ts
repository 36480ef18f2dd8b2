import {
  APPLE_SIGN_IN_CANCELLED_MESSAGE,
  APPLE_SIGN_IN_UNAVAILABLE_MESSAGE,
  type AppleCredential,
  isAppleSignInCancelledError,
  mapAppleCredentialToRequest,
} from "@shared/account/apple-sign-in";
import type { AuthLoginResult } from "@shared/ipc/session";
import { getMainWindow } from "../base/main-window";
import { completeProviderSignIn } from "./browser-sign-in";
import type { AuthSessionManager } from "./session";

async function requestNativeAppleCredential(): Promise<AppleCredential> {
  if (!process.mas) {
    throw new Error(APPLE_SIGN_IN_UNAVAILABLE_MESSAGE);
  }
  const window = getMainWindow();
  if (!window) {
    throw new Error("Sign in with Apple requires an open Tarnivex window.");
  }
  const { askAppleId } = await import("./apple-native");
  try {
    return await askAppleId(window.getNativeWindowHandle());
  } catch (failure) {
    throw isAppleSignInCancelledError(failure) ? new Error(APPLE_SIGN_IN_CANCELLED_MESSAGE) : failure;
  }
}

export async function loginWithApple(session: AuthSessionManager): Promise<AuthLoginResult> {
  const request = mapAppleCredentialToRequest(await requestNativeAppleCredential(), "desktop");
  return completeProviderSignIn(session, (trustedDevice) =>
    session.client.completeAppleOAuth({ ...request, ...trustedDevice }),
  );
}
