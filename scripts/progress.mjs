// Tells the program that started the tests how far they are.
export default class Progress {
  #files = 0;
  #done = 0;

  onTestRunStart(files) {
    this.#files = files.length;
  }

  onTestModuleEnd(file) {
    this.#done += 1;
    process.send?.({ done: this.#done, files: this.#files, failed: file.ok() ? null : file.relativeModuleId });
  }
}
