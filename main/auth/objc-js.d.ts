/** The part of the Objective-C bridge, and of the system's frameworks behind it, that signing in with Apple uses. */
declare module "objc-js" {
  interface ObjcText {
    toString(): string;
  }

  interface ObjcArray {
    arrayByAddingObject$(object: object): ObjcArray;
  }

  interface AppleIdCredential {
    identityToken(): object | null;
    authorizationCode(): object | null;
    fullName(): { givenName(): ObjcText | null; familyName(): ObjcText | null } | null;
  }

  interface AuthorizationController {
    initWithAuthorizationRequests$(requests: ObjcArray): AuthorizationController;
    setDelegate$(delegate: object): void;
    setPresentationContextProvider$(provider: object): void;
    performRequests(): void;
  }

  interface AuthorizationDelegate {
    authorizationController$didCompleteWithAuthorization$(
      controller: object,
      authorization: { credential(): AppleIdCredential },
    ): void;
    authorizationController$didCompleteWithError$(
      controller: object,
      error: { code(): number; localizedDescription(): ObjcText },
    ): void;
  }

  class NobjcLibrary {
    constructor(path: string);
    readonly NSArray: { arrayWithObject$(object: object): ObjcArray };
    readonly NSString: {
      alloc(): { initWithData$encoding$(data: object, encoding: number): ObjcText };
      stringWithUTF8String$(text: string): ObjcText;
    };
    readonly ASAuthorizationAppleIDProvider: {
      alloc(): { init(): { createRequest(): { setRequestedScopes$(scopes: ObjcArray): void } } };
    };
    readonly ASAuthorizationController: { alloc(): AuthorizationController };
  }

  const NobjcProtocol: {
    implement(name: "ASAuthorizationControllerDelegate", methods: AuthorizationDelegate): object;
    implement(
      name: "ASAuthorizationControllerPresentationContextProviding",
      methods: { presentationAnchorForAuthorizationController$(): object },
    ): object;
  };

  /** Returns the object at an address. The object must still exist. */
  function fromPointer(pointer: Buffer): { window(): object };
}
