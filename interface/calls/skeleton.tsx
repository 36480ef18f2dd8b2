import { msg } from "@shared/i18n/msg";
import { TeamVoiceLayout } from "../core/teams/layout/frames";
import { type Bare, Region } from "../core/teams/layout/skeleton-region";
import { GridRowSkeleton } from "../kit/rows/row-skeletons";
import { repeated, SkeletonBlock, SkeletonRow, SkeletonText } from "../kit/states/skeleton";
import "./skeleton.css";

export const TeamVoiceSkeleton = ({ bare }: Bare) => (
  <Region bare={bare} label={msg("Loading voice")}>
    <TeamVoiceLayout
      stage={
        <div className="voice-lobby-skeleton">
          <SkeletonBlock width={48} height={48} radius={14} />
          <SkeletonText width={160} />
          <SkeletonText width={120} />
          <SkeletonRow>
            {repeated(2, () => (
              <SkeletonBlock width={116} height={30} radius={7} />
            ))}
          </SkeletonRow>
          <GridRowSkeleton columns="auto 1fr auto">
            <SkeletonBlock width={14} height={14} />
            <SkeletonText width="30%" />
            <SkeletonBlock width={200} height={26} radius={7} />
          </GridRowSkeleton>
        </div>
      }
    />
  </Region>
);
