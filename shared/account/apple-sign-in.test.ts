/*
 * Checks how the result of Apple's dialog becomes a request, and which errors count as a cancelled
 * dialog.
 */
import { expect, it } from "vitest";
import { isAppleSignInCancelledError, mapAppleCredentialToRequest } from "./apple-sign-in";

it("sends only the names that Apple told", () => {
  const credential = {
    identityToken: " t ",
    authorizationCode: " ",
    fullName: { givenName: " Åsa ", familyName: null },
  };
  const request = { identityToken: " t ", platform: "desktop" };
  // The blank authorization code and the missing family name become undefined, which `toEqual`
  // treats like an absent field.
  expect(mapAppleCredentialToRequest(credential, "desktop")).toEqual({ ...request, fullName: { givenName: "Åsa" } });
  const nameless = { ...credential, fullName: { givenName: " ", familyName: null } };
  // Without a usable name, `fullName` itself is undefined instead of an empty object.
  expect(mapAppleCredentialToRequest(nameless, "desktop")).toEqual(request);
  expect(() => mapAppleCredentialToRequest({ ...credential, identityToken: null }, "desktop")).toThrow(
    /identity token/,
  );
});

// A numeric code matches too, while a plain string is refused even if it says "cancelled".
it.each([
  [new Error("The user Canceled"), true],
  [{ code: 1000 }, true],
  [{ code: 1001, message: "No network" }, false],
  ["cancelled", false],
  [null, false],
])("recognises that the user has cancelled the sign-in by %o: %s", (error, cancelled) =>
  expect(isAppleSignInCancelledError(error)).toBe(cancelled),
);
