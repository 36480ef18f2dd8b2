import { isSetupComplete } from "@shared/account/first-run";
import { readScopedStorageItem, removeScopedStorageItem, writeScopedStorageItem } from "../../data/scoped-storage";

const PRODUCT_TOUR_COMPLETED_KEY = "tarnivex:product-tour.completed";
const SETUP_COMPLETED_KEY = "tarnivex:setup.completed";

export const markProductTourCompleted = (): void => writeScopedStorageItem(PRODUCT_TOUR_COMPLETED_KEY, "1");
export const clearProductTourCompleted = (): void => removeScopedStorageItem(PRODUCT_TOUR_COMPLETED_KEY);

export const markSetupWizardCompleted = (userId: string): void =>
  writeScopedStorageItem(SETUP_COMPLETED_KEY, "1", userId);

export const isSetupWizardCompleted = (userId: string): boolean =>
  isSetupComplete({
    setupCompleted: readScopedStorageItem(SETUP_COMPLETED_KEY, userId) === "1",
    tourCompleted: readScopedStorageItem(PRODUCT_TOUR_COMPLETED_KEY, userId) === "1",
  });
