/** A font as a data address, so that the build carries it wherever it lies. */
declare module "*.ttf?inline" {
  const address: string;
  export default address;
}
