// Runs in the page's head, before its body and any other script: the splash has the right look from the first paint,
// and leaves even when nothing else of the interface starts.
(() => {
  const HARD_EXIT_MS = 13_000;
  const HARD_EXIT_FADE_MS = 320;
  const BRIDGE_TRIES = 50;
  const BRIDGE_RETRY_MS = 10;

  try {
    const theme = localStorage.getItem("tarnivex.theme");
    if (theme === "light" || theme === "dark") {
      document.documentElement.dataset.theme = theme;
    }
  } catch {
    // Without storage the splash follows the system's colours.
  }

  function showVersion(label, triesLeft) {
    if (label.textContent !== "") {
      return;
    }
    if (typeof window.app?.getVersionLabel === "function") {
      window.app.getVersionLabel().then(
        (version) => {
          label.textContent = version;
        },
        () => {},
      );
    } else if (triesLeft > 0) {
      setTimeout(showVersion, BRIDGE_RETRY_MS, label, triesLeft - 1);
    }
  }

  function showUpdating(splash) {
    if (new URLSearchParams(location.search).get("boot") === "updating") {
      splash.dataset.boot = "updating";
      splash.querySelector(".boot-tagline").textContent = "Updating Tarnivex";
      splash.querySelector(".boot-status").textContent = "This may take a moment";
    }
  }

  // The version label is the last of the splash's elements.
  const markup = new MutationObserver(() => {
    const label = document.querySelector("#boot-splash > .boot-version");
    if (label) {
      markup.disconnect();
      showUpdating(label.parentElement);
      showVersion(label, BRIDGE_TRIES);
    }
  });
  markup.observe(document, { childList: true, subtree: true });

  setTimeout(() => {
    const splash = document.getElementById("boot-splash");
    if (splash && splash.dataset.exiting !== "true") {
      splash.dataset.exiting = "true";
      setTimeout(() => splash.remove(), HARD_EXIT_FADE_MS);
    }
  }, HARD_EXIT_MS);
})();
