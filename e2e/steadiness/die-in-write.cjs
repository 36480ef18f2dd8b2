// Loaded before the main process. Kills the process after half of a file has been written. The test chooses the write
// in the file DIE_ORDER: `holds` is a text in it, and `after` is how many such writes to let pass before.
const fs = require("node:fs");

const { existsSync, readFileSync, rmSync, writeFileSync } = fs;
const { DIE_ORDER: orderFile } = process.env;
let passed = 0;

function isDue(data) {
  if (!existsSync(orderFile)) {
    return false;
  }
  const { holds, after } = JSON.parse(readFileSync(orderFile, "utf8"));
  return Buffer.from(data).includes(holds) && passed++ === after;
}

function dieIfDue(path, data, options) {
  if (isDue(data)) {
    const bytes = Buffer.from(data);
    rmSync(orderFile);
    writeFileSync(path, bytes.subarray(0, bytes.length / 2), options);
    process.kill(process.pid, "SIGKILL");
  }
}

for (const [owner, name] of [
  [fs, "writeFileSync"],
  [fs.promises, "writeFile"],
]) {
  const write = owner[name];
  owner[name] = (path, data, options) => {
    dieIfDue(path, data, options);
    return write(path, data, options);
  };
}

const { _write: writeChunk } = fs.WriteStream.prototype;
fs.WriteStream.prototype._write = function (chunk, ...rest) {
  dieIfDue(this.fd, chunk);
  return writeChunk.call(this, chunk, ...rest);
};
