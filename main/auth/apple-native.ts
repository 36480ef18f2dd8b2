/// <reference path="./objc-js.d.ts" />
import type { AppleCredential } from "@shared/account/apple-sign-in";
import type { AppleIdCredential, ObjcText } from "objc-js";

const FRAMEWORKS = "/System/Library/Frameworks";
const UTF_8 = 4;
/** The code of `ASAuthorizationErrorCanceled`. */
const CANCELED = 1001;

/** The system holds no references to these objects, so this keeps them from being garbage collected. */
const inUse = new Set<object>();

/** Shows the system's dialog for signing in with Apple above the window that contains this view. */
export async function askAppleId(view: Buffer): Promise<AppleCredential> {
  const { fromPointer, NobjcLibrary, NobjcProtocol } = await import("objc-js").catch(() => {
    throw new Error("Sign in with Apple failed. Try again from a signed macOS build.");
  });
  const { NSArray, NSString } = new NobjcLibrary(`${FRAMEWORKS}/Foundation.framework/Foundation`);
  const services = new NobjcLibrary(`${FRAMEWORKS}/AuthenticationServices.framework/AuthenticationServices`);

  const request = services.ASAuthorizationAppleIDProvider.alloc().init().createRequest();
  const scope = (name: string) => NSString.stringWithUTF8String$(name);
  request.setRequestedScopes$(NSArray.arrayWithObject$(scope("full_name")).arrayByAddingObject$(scope("email")));
  const requests = NSArray.arrayWithObject$(request);
  const controller = services.ASAuthorizationController.alloc().initWithAuthorizationRequests$(requests);

  const name = (text: ObjcText | null | undefined) => text?.toString() ?? null;
  const read = (credential: AppleIdCredential): AppleCredential => {
    const decode = (data: object | null) => data && NSString.alloc().initWithData$encoding$(data, UTF_8).toString();
    const givenName = name(credential.fullName()?.givenName());
    const familyName = name(credential.fullName()?.familyName());
    return {
      identityToken: decode(credential.identityToken()),
      authorizationCode: decode(credential.authorizationCode()),
      fullName: givenName || familyName ? { givenName, familyName } : null,
    };
  };

  const credential = new Promise<AppleCredential>((resolve, reject) => {
    const delegate = NobjcProtocol.implement("ASAuthorizationControllerDelegate", {
      authorizationController$didCompleteWithAuthorization$: (_controller, authorization) =>
        resolve(read(authorization.credential())),
      authorizationController$didCompleteWithError$(_controller, error) {
        const code = error.code() === CANCELED ? "ERR_CANCELED" : String(error.code());
        reject(Object.assign(new Error(error.localizedDescription().toString()), { code }));
      },
    });
    const presenter = NobjcProtocol.implement("ASAuthorizationControllerPresentationContextProviding", {
      presentationAnchorForAuthorizationController$: () => fromPointer(view).window(),
    });
    controller.setDelegate$(delegate);
    controller.setPresentationContextProvider$(presenter);
    inUse.add(controller).add(delegate).add(presenter);
    controller.performRequests();
  });
  return credential.finally(() => inUse.clear());
}
