/** A font as a data URL, so that it is part of the built script. */
declare module "*.ttf?inline" {
  const address: string;
  export default address;
}
