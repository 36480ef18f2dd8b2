import { skeletonTitleWidth } from "../../../kit/rows/row-skeletons";
import { SkeletonBlock, SkeletonCircle, SkeletonText } from "../../../kit/states/skeleton";
import { numberRows } from "./number-rows";
import "../row/row.css";
import "../board/board.css";
import "../board/card.css";

const COLUMN_CARDS = [3, 2, 4, 1];
const COLUMN_LABEL_WIDTHS = [48, 64, 56, 40];

export const TasksBoardSkeleton = () => (
  <div className="board tasks-skeleton" aria-hidden="true">
    {numberRows(COLUMN_CARDS).map((cards, column) => (
      <div key={cards[0]} className="board__col">
        <div className="board__head">
          <SkeletonCircle size={7} />
          <SkeletonText width={COLUMN_LABEL_WIDTHS[column]} />
        </div>
        <div className="board__cards">
          {cards.map((index) => (
            <BoardCardSkeleton key={index} index={index} />
          ))}
          <div className="rd-add">
            <SkeletonBlock width={16} height={16} />
            <SkeletonText width={56} />
          </div>
        </div>
      </div>
    ))}
  </div>
);

const BoardCardSkeleton = ({ index }: { index: number }) => (
  <div className="board__item">
    <div className="tm-card">
      <div className="tm-card__head">
        <SkeletonCircle size={16} />
        <SkeletonText width={skeletonTitleWidth(index)} />
      </div>
      <div className="tm-card__meta">
        <SkeletonBlock width={64} height={16} radius="var(--radius-sm)" />
        {index % 2 === 0 && <SkeletonBlock width={40} height={12} className="rd-due" />}
      </div>
    </div>
  </div>
);
