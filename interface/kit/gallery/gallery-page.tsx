import { type ComponentType, Suspense, useRef, useState } from "react";
import { NavLink, useParams } from "react-router";
import { lazyPage, Page } from "../../base/lazy-page";
import { Button } from "../button";
import { SegmentedControl } from "../fields/segmented-control";
import { openAllSamples } from "./sample";
import "./gallery.css";

/** Each file in `samples` is a group named after it. */
const GROUPS = new Map(
  Object.entries(import.meta.glob<{ default: ComponentType }>("./samples/*.tsx")).map(([path, load]) => [
    path.replace(/.*\/|\.tsx$/g, ""),
    lazyPage(load),
  ]),
);

/** Attributes of the root element, with the values that can be tried. */
const LOOKS = {
  theme: ["light", "dark"],
  lifeContext: ["personal", "business"],
  density: ["compact", "comfortable"],
  contrast: ["standard", "increased"],
};

/** Shows every control of the kit in its states, for developers. */
export default function GalleryPage() {
  const { group = [...GROUPS.keys()][0] ?? "" } = useParams();
  const samplesRef = useRef<HTMLDivElement>(null);
  const page = GROUPS.get(group);
  return (
    <main className="gallery">
      <header className="gallery__bar">
        <h1>Controls</h1>
        <nav aria-label="Groups">
          {[...GROUPS.keys()].map((name) => (
            <NavLink key={name} className="ui-btn ui-btn--tertiary ui-btn--sm" to={`/controls/${name}`}>
              {name.replaceAll("-", " ")}
            </NavLink>
          ))}
        </nav>
        {Object.entries(LOOKS).map(([attribute, values]) => (
          <LookSwitch key={attribute} attribute={attribute} values={values} />
        ))}
        <Button size="sm" onClick={() => samplesRef.current && openAllSamples(samplesRef.current)}>
          Open all
        </Button>
      </header>
      <div className="gallery__samples" ref={samplesRef}>
        <Suspense>{page && <Page key={group} page={page} />}</Suspense>
      </div>
    </main>
  );
}

function LookSwitch({ attribute, values }: { attribute: string; values: readonly string[] }) {
  const { dataset } = document.documentElement;
  const [value, setValue] = useState(dataset[attribute] ?? values[0] ?? "");
  return (
    <SegmentedControl
      ariaLabel={attribute}
      options={values.map((option) => ({ value: option, label: option }))}
      value={value}
      onChange={(chosen) => {
        dataset[attribute] = chosen;
        setValue(chosen);
      }}
    />
  );
}
