/*
 * Hooks the service managers into a stage: some are added directly with AddManager, others are
 * registered as templates under a path. A ServiceStatistics is provided under its base type
 * Statistics, so callers can log events without knowing the analytics manager.
 */
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Registers the managers for analytics, ads, social features and remote switches.</summary>
public static class ServiceParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<AnalyticManager>();
        stage.Templates.Register<FireBaseService>("Managers/FireBaseManager");
        stage.Templates.Register<FacebookService>("Managers/FacebookManager");
        stage.AddManager<FBManager>();
        stage.Templates.Register<SocialService>("Managers/SocialManager");
        stage.Templates.Register<RemoteConfigServices>("Managers/RemoteConfig");
        stage.Templates.Register<AdvertisementService>("Managers/AdvertisementManager");
        stage.AddManager<AdsManager>();
        stage.Provide<Statistics>(new ServiceStatistics());
    }
}
