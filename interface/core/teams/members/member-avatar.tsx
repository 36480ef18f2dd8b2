import type { ComponentProps } from "react";
import { Avatar } from "../../../kit/avatar";

interface MemberAvatarProps extends Omit<ComponentProps<typeof Avatar>, "id" | "username"> {
  /** Determines the colour. Pass the user's id if there is one. */
  seed: string;
}

export const MemberAvatar = ({ seed, ...avatar }: MemberAvatarProps) => <Avatar {...avatar} id={seed} />;
