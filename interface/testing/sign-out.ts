import { fireEvent, screen } from "@testing-library/react";

/** Through the user menu and its question. */
export async function signOut(): Promise<void> {
  fireEvent.click(await screen.findByRole("button", { name: /^Account menu for/ }));
  fireEvent.click(await screen.findByRole("menuitem", { name: "Sign out" }));
  fireEvent.click(await screen.findByRole("button", { name: "Sign out" }));
}
