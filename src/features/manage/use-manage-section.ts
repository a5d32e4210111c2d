import AsyncStorage from "@react-native-async-storage/async-storage";
import { useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect, useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { logError } from "@/core/log";
import {
  findManageSection,
  MANAGE_SECTION_KEY,
  MANAGE_SECTIONS,
  type ManageSection,
} from "./manage-sections";

/**
 * Determines which section the manage tab shows: the one in the route's `type` parameter, else the one last chosen on
 * this phone. If the user may not see that section, the tab shows the first one that the user may see.
 */
export function useManageSection() {
  const { type } = useLocalSearchParams<{ type?: string }>();
  const navigation = useNavigation<{ setParams: (params: { type: undefined }) => void }>();
  const { can, unknown } = usePermissions();
  const [chosen, setChosen] = useState<ManageSection>(MANAGE_SECTIONS[0]);

  useEffect(() => {
    let isCurrent = true;
    const loadManagementType = async () => {
      const asked = findManageSection(type);
      if (asked) {
        setChosen(asked);
        await AsyncStorage.setItem(MANAGE_SECTION_KEY, asked.value);
        if (isCurrent) navigation.setParams({ type: undefined });
        return;
      }
      const stored = findManageSection(await AsyncStorage.getItem(MANAGE_SECTION_KEY));
      if (stored && isCurrent) setChosen(stored);
    };
    loadManagementType().catch((error) => logError("Error loading management type:", error));
    return () => {
      isCurrent = false;
    };
  }, [type, navigation]);

  const available = MANAGE_SECTIONS.filter(({ permission }) => unknown || can(permission));
  return {
    available,
    section: available.includes(chosen) ? chosen : (available[0] ?? chosen),
    choose: (value: string) => {
      const section = findManageSection(value);
      if (!section) return;
      setChosen(section);
      AsyncStorage.setItem(MANAGE_SECTION_KEY, section.value).catch((error) =>
        logError("Error saving management type:", error),
      );
    },
  };
}
