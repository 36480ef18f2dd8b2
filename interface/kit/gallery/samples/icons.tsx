import { RD_ICON_PATHS, RdIcon, type RdIconName } from "../../rd-icon";
import { Sample } from "../sample";

const isIconName = (name: string): name is RdIconName => name in RD_ICON_PATHS;

export default function Icons() {
  return (
    <Sample name="Icons" wide>
      {Object.keys(RD_ICON_PATHS)
        .filter(isIconName)
        .map((name) => (
          <span key={name} className="gallery__icon">
            <RdIcon name={name} size="lg" />
            {name}
          </span>
        ))}
    </Sample>
  );
}
